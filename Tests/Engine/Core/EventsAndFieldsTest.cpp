/*
 * Exercises events, enum text, field tables and an ordered map, mostly on plain values; just the
 * event test makes a scene object, and so ends with Shutdown. Neighbour changes the very event
 * that is calling it. Price, Shelf and Stall give a base, a list and its elements, through which
 * fields are reached by name alone.
 */
#include "Engine/Core/Enum.h"
#include "Engine/Core/Event.h"
#include "Engine/Core/Fields.h"
#include "Engine/Core/Frame.h"
#include "Engine/Core/SceneObject.h"
#include "Framework/Util/OrderedMap.h"
#include <gtest/gtest.h>

using namespace Engine;

struct Neighbour { // no engine object
    std::string heard;
    Event<int>* event = nullptr;
    void Hear(int number) { heard += std::to_string(number); }
    // Changes the event in the middle of its call: b must still hear 1 exactly once, neither
    // missed nor doubled, and the next call finds Hear alone.
    void Leave(int) {
        event->Remove(this, &Neighbour::Leave);
        event->Remove(this, &Neighbour::Hear);
        event->Add(this, &Neighbour::Hear);
    }
};
class Ear : public Component {
public:
    static inline int heard = 0;
    void Hear(int) const { ++heard; }
};

TEST(EventsTest, CallsOverASnapshotInOrderOfAdding) {
    Event<int> event;
    Neighbour a{"", &event}, b{"", &event};
    event.Add(&a, &Neighbour::Hear);
    event.Add(&a, &Neighbour::Hear);
    event.Add(&b, &Neighbour::Leave);
    event.Add(&b, &Neighbour::Hear);
    event(1);
    EXPECT_EQ(a.heard + "|" + b.heard, "11|1");
    // a was added twice and one Remove takes out one entry, so 2 reaches it once: 11 becomes 112.
    event.Remove(&a, &Neighbour::Hear);
    event(2);
    EXPECT_EQ(a.heard + "|" + b.heard, "112|12");
    Ref<Ear> ear = SceneObject::Create("ear")->AddComponent<Ear>();
    event.Add(ear.Get(), &Ear::Hear);
    event(3);
    // Nobody takes the ear out of the event; the event itself has to pass over a destroyed
    // listener, even before a frame has run.
    Destroy(ear);
    event(4);
    EXPECT_EQ(Ear::heard, 1);
    Shutdown();
}

// Members without a number go on from the one before: Apple is 0, Plum 5. Last is a second name
// for 5, yet ToText gives Plum.
ENUM(E_Fruit, None = -1, Apple, Pear = 4, Plum, Berry = (1 << 4), Last = Plum)

TEST(EnumTest, KnowsNamesAndNumbers) {
    struct Case {
        const char* text;
        bool ignoreCase;
        int number; // -99: no member
    } cases[] = {{"Apple", false, 0},           {"None", false, -1}, {"plum", true, 5},  {"plum", false, -99}, {"Berry", false, 16},
                 {" Pear , Berry ", false, 20}, {"4", false, 4},     {"Last", false, 5}, {"", false, -99},     {"Apple,,Pear", false, -99}};
    for (auto& c : cases) {
        E_Fruit fruit{-99};
        // A failed parse leaves fruit as it was, so the -99 shows through. Names joined by commas
        // combine: Pear and Berry, 4 and 16, give 20.
        TryParse(c.text, fruit, c.ignoreCase);
        EXPECT_EQ(int(fruit), c.number) << c.text;
    }
    EXPECT_EQ(ToText(E_Fruit::Plum), "Plum");
    EXPECT_EQ(ToText(E_Fruit(77)), "77");
    EXPECT_EQ(InfoOfEnum<E_Fruit>().members.size(), 6u);
}

struct Price {
    E_Fruit fruit = E_Fruit::None;
    int64_t amount = 0;
    FIELDS(Price, void, fruit, amount)
};
struct Shelf {
    std::string Name;
    FIELDS(Shelf, void, Name)
};
// With Neighbour as first base the Shelf part doesn't begin where the Stall does, so Name is found
// only if the table allows for that offset.
struct Stall : Neighbour, Shelf {
    float Discount = 0;
    std::vector<Price> _prices;
    Ref<Ear> Owner;
    FIELDS(Stall, Shelf, Discount, _prices, Owner)
};

TEST(FieldsTest, ReachesEveryFieldByName) {
    Stall shop;
    const FieldTable& table = shop.Fields();
    std::string names;
    for (const Field& field : table.fields) names += field.name + " ";
    EXPECT_EQ(names, "Name Discount _prices Owner ");
    table.Find("Name")->As<std::string>(&shop) = "corner";
    EXPECT_EQ(shop.Name, "corner");
    // The field is _prices; Find takes the name without its underscore too.
    const Field* prices = table.Find("prices");
    void* price = prices->type->add(prices->In(&shop));
    prices->type->element->record(price).Find("amount")->As<int64_t>(price) = 5;
    EXPECT_EQ(shop._prices.at(0).amount, 5);
    EXPECT_EQ(table.Find("Owner")->type->target, "Ear");
}

TEST(OrderedMapTest, ReusesTheLatestHole) {
    Quorvel::OrderedMap<std::string, int> map{{"a", 1}, {"b", 2}, {"c", 3}, {"d", 4}};
    map.Remove("b");
    map.Remove("c");
    map["e"] = 5;
    map["f"] = 6;
    map["g"] = 7;
    std::string order;
    for (auto& [key, value] : map) {
        order += key;
        // e is the next entry in line, so the loop has to step over a hole that opens right in
        // front of it.
        if (key == "f") map.Remove("e");
    }
    EXPECT_EQ(order, "afdg"); // f took b's place, e had c's
    EXPECT_EQ(map.Count(), 4u);
}
