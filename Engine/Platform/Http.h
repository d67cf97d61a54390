#pragma once
#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace Engine {

// Requests over HTTPS, with the server's certificate checked. They run beside the frames; nobody waits inside a call.
class Http {
public:
    struct Request {
        std::string method = "GET", address, body;
        std::vector<std::pair<std::string, std::string>> form; // sent as form fields when there are any
        std::string fileField, filePath, fileName, fileType;   // a file among them
        float seconds = 15;                                    // until it counts as failed
        size_t most = 16 << 20;                                // bytes of answer that are taken
    };
    struct Answer {
        bool isDone = false;
        int status = 0; // 0: there was none
        std::string body, error;
        bool IsSuccess() const { return status >= 200 && status < 300; }
    };
    static std::shared_ptr<const Answer> Send(Request request);  // filled in a later frame
    static inline std::function<Answer(const Request&)> StandIn; // answers instead of the network, in tests
    static std::string Encode(const std::string& piece);         // as a piece of an address
};

} // namespace Engine
