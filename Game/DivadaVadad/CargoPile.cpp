/*
 * Turns the amounts in the cargo into a swaying stack of models on the hero's back. LateUpdate
 * drives it: it finds the hero's body, moves the lean on, lets FollowCargo add or take one piece
 * at a time, chooses the looks of the gold and hands the list of models to the body's ModelLoad.
 * The cargo is only read, and the pieces trail behind it until the counts agree. Pieces taken off
 * for a destination go into a second list and fly there on their own.
 */
#include "Game/DivadaVadad/CargoPile.h"
#include "Engine/Math/Mathf.h"
#include "Game/Battle/CharacterBase.h"
#include "Game/Battle/CharacterSkin.h"
#include "Game/Common/TimeManager.h"
#include "Game/DivadaVadad/StackableItem.h"
#include "Game/UserCurrency/CargoHold.h"
#include "Game/UserCurrency/Purse.h"
#include <algorithm>

namespace Vantrel {

COMPONENT(CargoPile)

static constexpr float LandingTime = 0.18f, LeavingTime = 0.45f;

// ---- Which pieces

// The first few one by one, then ever more goods for one piece more.
static int PiecesFor(int64_t amount) {
    // Beyond 5, each doubling adds one and a half pieces, rounded down: 20 is 5 doubled twice, so
    // 5 + 3 = 8. A negative amount gives none.
    return amount <= 5 ? int(std::max<int64_t>(amount, 0)) : 5 + int(1.5f * std::log2(float(amount) / 5));
}
static OrderedMap<E_StackableItemType, int> PiecesOf(const Purse::Amounts& cargo) {
    OrderedMap<E_StackableItemType, int> pieces;
    int sum = 0;
    for (auto& [type, amount] : cargo) sum += pieces[type] = PiecesFor(amount);
    // Over the limit, the goods with the most pieces lose one each time round, so scarce goods
    // keep theirs longest. On a tie the first in the map loses.
    for (; sum > CargoPile::MAX_PIECES; --sum) {
        int* most = nullptr;
        for (auto& [type, count] : pieces)
            if (!most || count > *most) most = &count;
        --*most;
    }
    return pieces;
}
// Gold has three looks. When a pile grows no higher, its pieces turn into worthier ones, from the bottom.
void CargoPile::ChooseModels(const Amounts& cargo) {
    auto gold = float(cargo.Get(E_StackableItemType::Stackable_Gold));
    auto pieces = float(std::ranges::count(_pieces, E_StackableItemType::Stackable_Gold, &Piece::type));
    // 100 gold make 11 pieces if none are trimmed: log10(100 / 11 / 2) is about 0.66, and each
    // gold piece further up takes off another 1/11. Rounded up, the lowest eight get tier 1 and
    // the top three tier 0.
    float tens = pieces > 0 && gold > 0 ? std::log10(gold / pieces / 2) : 0, below = 0;
    for (Piece& piece : _pieces) {
        int tier = std::max(piece.tier, 0); // what leaves him stays as it is
        if (piece.type == E_StackableItemType::Stackable_Gold && gold > 0) tier = Clamp(int(std::ceil(tens - below++ / pieces)), 0, 2);
        // A new piece has tier -1, so it gets its model here as well; after that a model is loaded
        // only when the tier changes.
        if (std::exchange(piece.tier, tier) == tier) continue;
        std::string name = "Unit_" + ToText(piece.type).substr(std::string_view("Stackable_").size());
        piece.model = Model::Load(name + (tier == 0 ? "" : tier == 1 ? "_T2" : "_T3"));
    }
}

// One piece comes or goes. False: all is as the cargo says.
bool CargoPile::FollowCargo(const Amounts& cargo) {
    auto wanted = PiecesOf(cargo);
    auto count = [&](E_StackableItemType type) { return int(std::ranges::count(_pieces, type, &Piece::type)); };
    for (size_t i = _pieces.size(); i-- > 0;) {
        E_StackableItemType type = _pieces[i].type;
        if (count(type) <= wanted.Get(type)) continue;
        // PlaceOf needs the piece's index, so this must come before the erase. Without a
        // destination the piece just vanishes.
        if (_destination) _leaving.push_back({_pieces[i].model, PlaceOf(i), _destination->Position()});
        _pieces.erase(_pieces.begin() + std::ptrdiff_t(i));
        return true;
    }
    // Reached only when nothing is left to take off, so a destination lasts for a whole delivery,
    // however many calls that takes.
    _destination = nullptr;
    for (auto& [type, pieces] : wanted)
        if (count(type) < pieces) {
            // In the first fill a piece counts as landed already. Later ones start below 0 and
            // stay hidden until the drop time has passed.
            _pieces.push_back({type, _isFilled ? -StackableItem::DROP_DURATION_TIME : LandingTime});
            return true;
        }
    return false;
}
void CargoPile::Clear() {
    _pieces.clear();
    _leaving.clear();
}

// ---- Where they are

// It lags behind when he starts, swings on when he stops, and rocks with his steps.
void CargoPile::Sway(const Vector3& place, float seconds) {
    Vector3 way = (place - _lastPlace).Flat();
    _lastPlace = place;
    if (seconds <= 0) return;
    if (way.Length() > 1) way = {}; // he was carried elsewhere
    _walked += way.Length();
    Vector3 speed = way / seconds, aside = Cross(Vector3::Up, speed);
    Vector3 wish = speed * -0.03f + aside * (0.016f * std::sin(_walked * 3.5f));
    constexpr float stiffness = 90, friction = 5;
    for (float left = std::min(seconds, 0.1f); left > 0; left -= 0.01f) { // small steps, or a slow machine would throw it about
        float step = std::min(left, 0.01f);
        // A damped spring: it pulls the lean towards the wish and brakes by its own speed, so the
        // pile overshoots a little before it rests.
        _leanSpeed += ((wish - _lean) * stiffness - _leanSpeed * friction) * step;
        _lean += _leanSpeed * step;
    }
}
Matrix CargoPile::PlaceInBody(const ModelRenderer& body, size_t piece) const {
    float height = float(piece) * PIECE_HEIGHT;
    Vector3 lean = body.GetObject()->Rotation().Inverse() * _lean;
    Vector3 foot = body.PartPlace(body.GetModel()->FindPart("back")).origin + Vector3(0, -0.2f, -0.22f);
    // The turn about the upright axis runs through -8, 0, 8, -4 and 4 degrees and repeats every
    // five pieces, so the stack looks heaped by hand.
    Quaternion turn = Quaternion::Euler(lean.z * height * Rad2Deg, float(piece * 7 % 5) * 4 - 8, -lean.x * height * Rad2Deg);
    // The shift grows with the square of the height; its slope, lean times height, is the angle
    // each piece is tilted by, so the pile bends as one curve.
    return Matrix::Place(foot + Vector3::Up * height + lean * (height * height / 2), turn, Vector3(1, 1, 1) * (PIECE_HEIGHT / 0.2f));
}
Vector3 CargoPile::PlaceOf(size_t piece) const {
    if (!_body || !_body->GetModel()) return GetObject()->Parent()->Position();
    return _body->GetObject()->ToWorld(PlaceInBody(*_body, piece % std::max<size_t>(_pieces.size(), 1)).origin);
}

// ---- The picture

void CargoPile::LateUpdate() {
    auto* hero = GetObject()->GetComponentInParent<CharacterBase>();
    const Amounts* cargo = CargoHold::CargoItemList();
    _body = hero ? hero->Skin()->BodyRenderer() : nullptr;
    if (!cargo || !_body || !_body->GetModel()) return;
    float seconds = TimeManager::DeltaTime();
    Sway(hero->GetObject()->Position(), seconds);
    if (!_isFilled) {
        while (FollowCargo(*cargo)) {
        } // what he carried when the game was closed
        _isFilled = true;
    }
    _wait -= seconds;
    // While pieces still come or go, the next waits for the interval. Once all agrees the wait is
    // 0, and a new change shows at once.
    if (_wait <= 0) _wait = FollowCargo(*cargo) ? PIECE_INTERVAL : 0;
    ChooseModels(*cargo);
    Show(*_body, seconds);
}
void CargoPile::Show(ModelRenderer& body, float seconds) {
    auto* shown = body.GetComponent<ModelLoad>();
    if (!shown) shown = body.GetObject()->AddComponent<ModelLoad>();
    std::vector<ModelLoad::Piece>& load = shown->pieces;
    load.clear();
    // Counts only the pieces that are drawn, so one still on its way leaves no gap in the stack.
    size_t lying = 0;
    for (size_t i = 0; i < _pieces.size(); ++i) {
        Piece& piece = _pieces[i];
        piece.time += seconds;
        if (piece.time < 0 || !piece.model) continue;
        Matrix place = PlaceInBody(body, lying++);
        float landing = 1 - Clamp01(piece.time / LandingTime);
        place.origin.y += landing * 0.25f;
        load.push_back({piece.model, place * Matrix::Scaling({1 + landing * 0.3f, 1 - landing * 0.3f, 1 + landing * 0.3f})});
    }
    GetObject()->SetPosition(body.GetObject()->ToWorld(PlaceInBody(body, lying).origin));
    for (Leaving& piece : _leaving) {
        float way = (piece.time += seconds) / LeavingTime;
        // The arc is highest half way, where 4 * 0.5 * 0.5 lifts the piece by 1.
        Vector3 place = Lerp(piece.from, piece.to, way) + Vector3::Up * (4 * way * (1 - way));
        load.push_back({piece.model, Matrix::Place(body.GetObject()->ToLocal(place), {}, Vector3(1, 1, 1) * PIECE_HEIGHT / 0.2f)});
    }
    std::erase_if(_leaving, [](const Leaving& piece) { return piece.time >= LeavingTime; });
}

} // namespace Vantrel
