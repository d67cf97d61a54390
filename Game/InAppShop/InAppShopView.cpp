/*
 * Builds the shop page from ShopController's products and keeps its tabs in step with the scroll
 * position. Open clears the old page, makes shelves and cards, assigns the tab buttons and only
 * then starts to listen; later product updates go through OnPostUpdatedProducts, which refreshes
 * shelves, spare room, tabs and red dots. Scrolling runs both ways: a tab click moves the page
 * through StartScroll and Co_LerpTo, and OnUpdateScroll picks the lit tab from where the page
 * stands. The maps of shelves, cards and tab buttons belong to one build and are filled anew by
 * the next.
 */
#include "Game/InAppShop/InAppShopView.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Log.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Text/Format.h"
#include "Framework/Util/ObjectUtil.h"
#include "Game/Common/SoundManager.h"
#include "Game/InAppShop/ShopController.h"
#include "Game/InAppShop/WeaponBox_Legendary.h"
#include "Game/OnBoarding/OnboardingSequenceManager.h"
#include "Game/Statics/ShopData.h"
#include "Game/UserCurrency/StackableItemHud.h"

namespace Vantrel {

COMPONENT(ShopTabButton)
COMPONENT(InAppShopView)

// ---- A tab

static const char* TitleOf(E_ShopTabCategory tab) {
    using enum E_ShopTabCategory;
    return tab == Package ? "Packs" : tab == Chest ? "Boxes" : tab == Gem ? "Crystals" : "Materials";
}

// Buttons are reused by each build of the page, and ActiveBlock only switches its marks on, so
// they are taken back here.
void ShopTabButton::Init(E_ShopTabCategory tab, OnClick onClickSelf) {
    _tabCategory = tab;
    _onClickSelf = std::move(onClickSelf);
    GO_Purchased->SetActive(false);
    GO_Block->SetActive(false);
}
void ShopTabButton::SetTitle(const std::string& title) { TMP_Title->SetText(title); }
void ShopTabButton::SetOnImg(bool isOn) {
    // OnUpdateScroll calls this for each scroll change; the animation must start only when the tab
    // goes from off to on, or it would restart all the time.
    if (isOn && !_isOn) AMT_Title->Play("Selected");
    _isOn = isOn;
    GO_On->SetActive(isOn);
    TMP_Title->SetColor(isOn ? Color(1, 0.945f, 0.839f, 1) : Color(0.58f, 0.533f, 0.8f, 1));
}
void ShopTabButton::ActiveBlock() {
    GO_Purchased->SetActive(true);
    GO_Block->SetActive(true);
}
void ShopTabButton::OnButtonEvent(Button* button) {
    if (!_onClickSelf)
        return Log::Error("[InAppShop.ShopTabButton.OnButtonEvent] 초기화가 진행되지 않았습니다. 초기화를 먼저 실행해주세요.");
    if (BTN_Self == button) _onClickSelf(_tabCategory);
}

// ---- The view

void InAppShopView::Init() {
    for (auto& tab : _tabButtons) tab->SetOnImg(false);
    GetObject()->SetActive(false);
    // The button is looked up at each question and not kept, as HandleToggles may give the tab
    // another button or none.
    auto isChestTabOn = [this] {
        auto* tab = FindTab(E_ShopTabCategory::Chest);
        return tab && tab->IsOn();
    };
    OnboardingSequenceManager::RegistOnboardingCondition(ESequenceCondition::CanFocusChestTab, isChestTabOn);
    OnboardingSequenceManager::RegistOnboardingCondition(ESequenceCondition::CanFocusChestBuyButton,
                                                         [isChestTabOn] { return !isChestTabOn(); });
}
// The conditions hold lambdas with this view's pointer, so they have to go before the view does.
void InAppShopView::Release() {
    OnboardingSequenceManager::UnregistOnboardingCondition(ESequenceCondition::CanFocusChestTab);
    OnboardingSequenceManager::UnregistOnboardingCondition(ESequenceCondition::CanFocusChestBuyButton);
}

void InAppShopView::Show(std::function<void()> onClose, const Args&) {
    _onClose = std::move(onClose);
    Open();
}
void InAppShopView::Open() {
    // Show may come while the page is open. The listeners are taken off first, so they are not
    // added twice, and _isListening is false during the build, which keeps OnUpdateScroll from
    // moving the onboarding along.
    if (GetObject()->IsActive()) Listen(false);
    SoundManager::PlaySfx("UI_Shop", 0.4f);
    GO_Block->SetActive(false);
    GetObject()->SetActive(true);
    DestroyEntriesAndProducts();
    GenerateEntriesAndProducts();
    RTF_ScrollContent->SetAnchoredPosition({});

    for (auto [hud, type] :
         {std::pair(_stackableCoin, E_StackableItemType::Stackable_Gold), std::pair(_stackableGem, E_StackableItemType::Stackable_Crystal)})
        if (hud) {
            hud->SetTargetItemType(type);
            hud->Refresh(true);
            hud->Init([this](E_StackableItemType kind) {
                SoundManager::PlaySfx("UI_Click_Switch");
                LerpToShopCategory(kind == E_StackableItemType::Stackable_Gold ? E_ShopCategory::EnhancementMat : E_ShopCategory::Crystal);
            });
        }
    // The buttons must have their tabs before OnPostUpdatedProducts blocks sold-out ones, sets red
    // dots and lights the tab in view. The other way round, ShopTabButton::Init would wipe the
    // blocks again.
    HandleToggles();
    OnPostUpdatedProducts();
    // The first button whose tab has an active shelf; this has to follow OnPostUpdatedProducts,
    // which decides which shelves are active.
    auto first = std::ranges::find_if(_tabButtons, [this](auto& tab) { return FindShelf(tab->TabCategory()); });
    if (first != _tabButtons.end()) LerpToTabCategory((*first)->TabCategory());
    // Listening starts before RefreshStore, so an update that the refresh raises is not missed.
    Listen(true);
    ShopController::Instance().RefreshStore();
    OnboardingSequenceManager::MoveToNextStep();
}
// Switches all subscriptions together. When switched on it needs the buttons from HandleToggles,
// because the onboarding target is the chest tab's object; without such a tab no target is
// registered.
void InAppShopView::Listen(bool isOn) {
    _isListening = isOn;
    _mainScrollRect->OnValueChanged.Listen(isOn, this, &InAppShopView::OnUpdateScroll);
    ShopController::Instance().OnPostUpdatedProducts.Listen(isOn, this, &InAppShopView::OnPostUpdatedProducts);
    if (!isOn)
        OnboardingSequenceManager::UnregistOnboardingTarget(ESequenceTarget::Shop_Tab_Chest);
    else if (auto* tab = FindTab(E_ShopTabCategory::Chest))
        OnboardingSequenceManager::RegistOnboardingTarget(ESequenceTarget::Shop_Tab_Chest, tab->GetObject());
}

void InAppShopView::Hide() {
    // A second call does nothing, so neither the sound nor _onClose comes twice for one showing.
    if (!GetObject()->IsActive()) return;
    SoundManager::PlaySfx("UI_Close");
    Listen(false);
    GetObject()->SetActive(false);
    _onClose();
}

void InAppShopView::OnButtonEvent(Button* button) {
    InAppShopView_Base::OnButtonEvent(button);
    if (BTN_Exit == button) Hide();
}

// ---- Shelves and cards

void InAppShopView::DestroyEntriesAndProducts() {
    // Uninit has to run while the cards still exist: a card such as NoAdsCard takes its product
    // listener off there, which would otherwise outlive it.
    for (auto& [id, card] : _instantiatedProducts)
        if (auto* product = card ? card->GetComponent<IShopProduct>() : nullptr) product->Uninit();
    for (auto& entry : _instantiatedEntris) Destroy(entry); // with their cards
    _instantiatedProducts.Clear();
    _instantiatedEntris.clear();
    _productAreaByShopCategory.clear();
    _productAreasByTabCategory.clear();
    _productsByTabCategory.clear();
}

// Several categories share one template. Each entry made is noted in _instantiatedEntris, the list
// by which the page is later torn down; a category without a template gives null, and its products
// are skipped.
SceneObject* InAppShopView::InstantiateAreaEntryByCategory(E_ShopCategory category) {
    const char* name = nullptr;
    switch (category) {
    case E_ShopCategory::SpecialPack:
    case E_ShopCategory::StartPack:
    case E_ShopCategory::RemoveAds: name = "ProductAreaEntry_Scroll"; break;
    case E_ShopCategory::EquipmentBox: name = "ProductArea_Multi"; break;
    case E_ShopCategory::Crystal:
    case E_ShopCategory::EnhancementMat:
    case E_ShopCategory::WeaponMat: name = "ProductAreaEntry_Stackable"; break;
    default:
        Log::Error(Format("[InAppShop.InAppShopView.InstantiateAreaEntryByCategory] categoryID={0}에 해당하는 프리펩 이름을 case문에 "
                          "추가해주세요.",
                          category));
        return nullptr;
    }
    SceneObject* prefab = Resources::LoadTemplate(std::string("InAppShop/Prefabs/") + name);
    SceneObject* entry = ObjectUtil::Instantiate(prefab, RTF_ScrollContent->GetObject());
    if (!entry) return Log::Error(std::string("Failed to load res - ") + name), nullptr;
    _instantiatedEntris.push_back(entry);
    return entry;
}

SceneObject* InAppShopView::PlaceCard(const ProductViewData& product, const ProductViewData* second, IProductArea* area) {
    std::string path = "InAppShop/Prefabs/" + product._prefab;
    SceneObject* prefab = Resources::LoadTemplate(path);
    if (!prefab) return Log::Error("Failed to load resource " + path), nullptr;
    SceneObject* card = ObjectUtil::Instantiate(prefab, RTF_ScrollContent->GetObject());
    if (!card) return Log::Error("Failed to instantiate GameObjecct " + path), nullptr;
    area->SetChildToPlaceHolder(card);
    // The legendary box is asked for first, as its Init takes two products. Without a second one
    // it gets an empty ProductViewData.
    if (auto* legendary = card->GetComponent<WeaponBox_Legendary>())
        legendary->Init(product, second ? *second : ProductViewData{});
    else if (auto* shopProduct = card->GetComponent<IShopProduct>())
        shopProduct->Init(product);
    // Only the first product's id leads to a card that shows two.
    _instantiatedProducts[product._id] = card;
    return card;
}

void InAppShopView::GenerateEntriesAndProducts() {
    for (auto& [category, products] : ShopController::Instance().ProductViewsByCategory()) {
        SceneObject* entry = InstantiateAreaEntryByCategory(category);
        auto* area = entry ? entry->GetComponent<IProductArea>() : nullptr;
        auto* row = DataBase::Get<ShopProductCategoryData>(int(category));
        if (!area || !row) continue;
        area->SetTitleText(row->title);
        // A category with the Unknown tab still gets its shelf on the page, but no tab leads
        // there.
        if (row->ShopTabCategory != E_ShopTabCategory::Unknown)
            _productAreasByTabCategory[row->ShopTabCategory].push_back(RectTransform::Of(entry));
        _productAreaByShopCategory.try_emplace(category, RectTransform::Of(entry));
        for (size_t i = 0; i < products.size(); ++i) {
            const ProductViewData& product = products[i];
            const ProductViewData* second = nullptr;
            // The second product is used up here: with a legendary box at 0 and its partner at 1,
            // one card is made and the loop goes on at 2.
            if (product._prefab == "WeaponBox_Legendary" && i + 1 < products.size()) second = &products[++i]; // ten at once
            if (PlaceCard(product, second, area)) _productsByTabCategory[row->ShopTabCategory].push_back(product._id);
        }
    }
}

// ---- Tabs

ShopTabButton* InAppShopView::FindTab(E_ShopTabCategory tab) const {
    auto found = _tabButtonByCategory.find(tab);
    return found == _tabButtonByCategory.end() ? nullptr : found->second.Get();
}

RectTransform* InAppShopView::FindShelf(E_ShopTabCategory tab) const {
    auto areas = _productAreasByTabCategory.find(tab);
    if (areas == _productAreasByTabCategory.end()) return nullptr;
    // A tab may own several shelves. Those that ProcessActivivation has hidden are passed over, so
    // a tab leads to the first one that can be seen.
    auto shelf = std::ranges::find_if(areas->second, [](auto& area) { return area->GetObject()->IsActive(); });
    return shelf == areas->second.end() ? nullptr : shelf->Get();
}

void InAppShopView::HandleToggles() {
    _tabButtonByCategory.clear();
    for (auto& tab : _tabButtons) tab->GetObject()->SetActive(false);
    size_t next = 0;
    for (auto& [category, products] : ShopController::Instance().ProductViewsByCategory()) {
        auto* row = DataBase::Get<ShopProductCategoryData>(int(category));
        E_ShopTabCategory tab = row ? row->ShopTabCategory : E_ShopTabCategory::Unknown;
        // Buttons are dealt out in the order of the categories, one for each tab: categories with
        // the tabs Package, Package and Chest take buttons 0 and 1. Once the buttons run out,
        // further tabs get none.
        if (tab == E_ShopTabCategory::Unknown || FindTab(tab) || next >= _tabButtons.size()) continue;
        ShopTabButton* button = _tabButtons[next++].Get();
        button->GetObject()->SetActive(true);
        button->SetTitle(TitleOf(tab));
        button->Init(tab, [this](E_ShopTabCategory clicked) { OnClickTab(clicked); });
        button->SetInteractable(true);
        _tabButtonByCategory[tab] = button;
    }
}

void InAppShopView::OnClickTab(E_ShopTabCategory tab) {
    // A page still gliding from a swipe would pull against the scroll that starts now.
    _mainScrollRect->StopMovement();
    SoundManager::PlaySfx("UI_Click_Switch");
    LerpToTabCategory(tab);
}

void InAppShopView::OnPostUpdatedProducts() {
    // During Open _isListening is false, so the call made there goes on below and does not start a
    // second build.
    if (_isListening && _instantiatedEntris.empty()) return Open(); // the store took its time
    // Shelves are switched on or off first, as all the steps below use FindShelf or depend on
    // where the shelves stand.
    for (auto& entry : _instantiatedEntris)
        if (auto* area = entry->GetComponent<IProductArea>()) area->ProcessActivivation();
    MakeRoomBelow();
    for (auto& member : InfoOfEnum<E_ShopTabCategory>().members)
        if (member.number) CheckAndDisableTab(E_ShopTabCategory(member.number));
    RefreshRedDots();
    OnUpdateScroll();
}
// The last tab's shelves come up to the page's edge as well: those above them would seem to be there twice.
void InAppShopView::MakeRoomBelow() {
    constexpr float least = 60;
    auto* column = RTF_ScrollContent->GetComponent<ColumnLayout>();
    Vector4 padding = column->Padding();
    float top = 0;
    // Finds how far down the last tab begins. Only the first active shelf of each tab counts,
    // since that is where LerpToTabCategory goes.
    for (auto& [tab, areas] : _productAreasByTabCategory)
        if (RectTransform* shelf = FindShelf(tab)) top = std::max(top, -shelf->AnchoredPosition().y);
    // The present bottom padding is taken out, or each call would count the room made by the one
    // before. With a height of 2000, a bottom padding of 60 and the last tab at 1500, the length
    // is 440.
    float length = RTF_ScrollContent->Height() - padding.w - top;
    // With a viewport of 1200 and a top padding of 40 this gives 720. The content then grows to
    // 2660 and can scroll by 1460, which is just the 1500 - 40 that StartScroll aims for.
    padding.w = std::max(least, _mainScrollRect->Viewport()->Height() - padding.y - length);
    column->SetPadding(padding);
}
void InAppShopView::CheckAndDisableTab(E_ShopTabCategory tab) {
    auto products = _productsByTabCategory.find(tab);
    if (products == _productsByTabCategory.end())
        return Log::Warning(Format("[InAppShop.InAppShopView.CheckAndDisableTab] 해당 탭={0}에 등록된 상품이 없습니다.", tab));
    // A product that the controller no longer knows counts as sold.
    bool isSoldOut = std::ranges::all_of(products->second, [](int32_t id) {
        auto* product = ShopController::Instance().FindProduct(id);
        return !product || product->SoldOut();
    });
    // A tab whose shelves are all hidden is blocked too. The block stays until HandleToggles sets
    // the button up again.
    if (auto* button = FindTab(tab); button && (isSoldOut || !FindShelf(tab))) button->ActiveBlock();
}
void InAppShopView::RefreshRedDots() {
    for (auto& [tab, button] : _tabButtonByCategory) button->SetRedDot(ShopController::Instance().HasRedDotInCategory(tab));
}

// The last tab whose shelf has come near the page's upper edge.
void InAppShopView::OnUpdateScroll(Vector2) {
    float y = RTF_ScrollContent->AnchoredPosition().y;
    // Below zero the page is pulled past its upper end; the tabs then stay as they are.
    if (_tabButtonByCategory.empty() || y < 0) return;
    E_ShopTabCategory focus{};
    float top = 0;
    for (auto& [tab, areas] : _productAreasByTabCategory) {
        RectTransform* area = FindShelf(tab);
        if (!area) continue;
        float areaTop = -area->AnchoredPosition().y;
        // A tab takes over 200 before its shelf reaches the edge. With shelves at 40, 900 and 1700
        // and y at 750, the second is near since 900 - 200 = 700, the third is not. The map runs
        // by tab and not by position, so the tops are compared to find the lowest.
        bool isNear = y >= areaTop - TRANSITION_BUFFER - PRODUCT_AREA_PADDING_TOP;
        if (isNear && (focus == E_ShopTabCategory::Unknown || areaTop > top)) focus = tab, top = areaTop;
    }
    // The tabs are lit before the onboarding moves on below, because its conditions from Init read
    // IsOn.
    for (auto& [tab, button] : _tabButtonByCategory) button->SetOnImg(tab == focus);
    // Without this the onboarding step would restart at each small scroll within the same shelf.
    if (focus == _curFocusTabCategory) return;
    _curFocusTabCategory = focus;
    if (!_isListening) return; // the page is still being built
    OnboardingSequenceManager::RestartStep();
    OnboardingSequenceManager::MoveToNextStep();
}

// ---- Scrolling by itself

void InAppShopView::LerpToTabCategory(E_ShopTabCategory tab) {
    StartScroll(FindShelf(tab), true,
                Format("[InAppShop.InAppShopView.Co_LerpToTabCategory] tabCategory={0}에 해당하는 ProductAreaEntry가 없습니다.", tab));
}
void InAppShopView::LerpToShopCategory(E_ShopCategory category) {
    auto area = _productAreaByShopCategory.find(category);
    StartScroll(
        area == _productAreaByShopCategory.end() ? nullptr : area->second.Get(), false,
        Format("[InAppShop.InAppShopView.Co_LerpToShopCategory] shopCategory={0}에 해당하는 ProductAreaEntry가 없습니다.", category));
}
void InAppShopView::StartScroll(RectTransform* area, bool withFocus, const std::string& ifMissing) {
    // A stopped Co_LerpTo never gets to switch GO_Block off itself, so it is done here; otherwise
    // the page would stay blocked if no new scroll follows.
    _coLerpToCategory.Stop();
    GO_Block->SetActive(false);
    if (!area) return Log::Warning(ifMissing);
    float padding = RTF_ScrollContent->GetComponent<ColumnLayout>()->Padding().y;
    float longest = RTF_ScrollContent->Height() - _mainScrollRect->Viewport()->Height();
    // A shelf at 900 with a padding of 40 asks for 860, but content of 2000 in a viewport of 1200
    // ends at 800. If the content is shorter than the viewport, longest is negative, and the outer
    // max keeps the page at 0.
    float y = std::max(0.f, std::min(-area->AnchoredPosition().y - padding, longest));
    _coLerpToCategory = StartRoutine(Co_LerpTo(y, withFocus));
}
Routine InAppShopView::Co_LerpTo(float y, bool withFocus) {
    Vector2 start = RTF_ScrollContent->AnchoredPosition(), target{start.x, y};
    GO_Block->SetActive(true);
    // If the page is there already, the loop is skipped and nothing waits. Otherwise it takes one
    // step for each frame.
    for (float elapsed = start == target ? _areaLerpTime : 0; elapsed < _areaLerpTime; co_await NextFrame()) {
        elapsed += Time::DeltaTime();
        // Clamped twice: the last frame may run past the end time, and the curve may leave the
        // range from 0 to 1.
        float share = Clamp01(_areaLerpCurve.Evaluate(Clamp01(elapsed / _areaLerpTime)));
        RTF_ScrollContent->SetAnchoredPosition(start + (target - start) * share);
        if (withFocus) OnUpdateScroll();
    }
    // The curve need not end at exactly 1, so the target is set outright. The tabs are then
    // brought up to date for both kinds of scroll.
    RTF_ScrollContent->SetAnchoredPosition(target);
    GO_Block->SetActive(false);
    OnUpdateScroll();
}

// ---- While a new player is led to his first box

static constexpr const char* WHILE_GUIDED = "Open the Novice Box!";
void InAppShopView::SetIsScrollable(bool isScrollable) { _mainScrollRect->SetEnabled(isScrollable); }
// Works on the cards and tabs that exist at the time of the call. A new build makes new cards, and
// HandleToggles lets all its tabs be pressed again, so the lock has to be set after Open.
void InAppShopView::SetOnboardingInteractable(bool isEnabled) {
    for (auto& [id, card] : _instantiatedProducts) {
        auto* product = card ? card->GetComponent<IShopProduct>() : nullptr;
        if (!product) continue;
        bool isGuided = id == ONBOARDING_WEAPON_CHEST_CARD_ID;
        product->SetEnable(isEnabled || isGuided);
        // Comes after SetEnable, which covers the buy buttons of the guided card as a whole: its
        // video button alone stays off while the player is led.
        if (SceneObject* video = isGuided ? product->RVButtonTF() : nullptr) video->GetComponent<Button>()->SetInteractable(isEnabled);
        auto* group = card->GetComponent<CanvasGroup>();
        (group ? group : card->AddComponent<CanvasGroup>())->SetAlpha(isEnabled || isGuided ? 1 : 0.6f);
        // The refusal text is needed only on locked cards; unlocking leaves the buttons' texts
        // alone.
        if (isEnabled) continue;
        for (Button* button : card->GetComponentsInChildren<Button>()) Refusal::Set(button, WHILE_GUIDED);
    }
    SetIsScrollable(isEnabled);
    for (auto& [tab, button] : _tabButtonByCategory) {
        button->SetInteractable(isEnabled || tab == E_ShopTabCategory::Chest);
        button->SetRefusal(WHILE_GUIDED);
    }
    for (auto& hud : {_stackableCoin, _stackableGem}) // their plus leads to other shelves
        for (Button* plus : hud ? hud->GetObject()->GetComponentsInChildren<Button>() : std::vector<Button*>()) {
            plus->SetInteractable(isEnabled);
            Refusal::Set(plus, WHILE_GUIDED);
        }
}

} // namespace Vantrel
