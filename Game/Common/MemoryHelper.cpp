/*
 * Writes memory figures to the screen as readable sizes. It prints nothing until Init has fetched
 * the printer.
 */
#include "Game/Common/MemoryHelper.h"
#include "Engine/Platform/Device.h"
#include "Engine/Text/Format.h"

namespace Vantrel {

std::string MemoryHelper::ToSizeText(int64_t bytes) {
    if (bytes < 0) return "Invalid Value";
    if (bytes < 1024) return Format("{0} B", bytes);
    // Each unit is 1024 of the one before: 1536 bytes give 1.50 KB.
    if (bytes < 1 << 20) return Format("{0:f2} KB", double(bytes) / 1024);
    if (bytes < 1 << 30) return Format("{0:f2} MB", double(bytes) / (1 << 20));
    return Format("{0:f2} GB", double(bytes) / (1 << 30));
}

void MemoryHelper::RefreshLog() {
    if (!_printer) return;
    Device::Heap heap = Device::GetHeap();
    // The figure is scaled up to bytes before the cast, so that parts of a megabyte still count.
    _printer->SetLog("Total Memory: " + ToSizeText(int64_t(Device::MemoryInUse() * (1 << 20))) +
                     "\nUsed Heap Memory: " + ToSizeText(heap.used) + "\nTotal Allocated Memory: " + ToSizeText(heap.used) +
                     "\nTotal Reserved Memory: " + ToSizeText(heap.reserved) + "\nTotal Unused Reserved Memory: " + ToSizeText(heap.free));
}
void MemoryHelper::Clear() {
    if (_printer) _printer->SetLog("");
}

} // namespace Vantrel
