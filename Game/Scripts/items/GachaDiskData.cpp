/*
 * Holds the wish counters, the histories and the dice state that go into the save. A wish draws
 * through Throw, is stored with SaveRecord and is then counted with AddOneRoll. The setters mark
 * the data dirty themselves, but Throw does not.
 */
#include "items/GachaDiskData.h"
#include "config/items/BannerCfg.h"
#include "core/Whim.h"
#include "items/GachaModule.h"

DESCRIBE(RecordsListData, Object, rewardId, parameter, num, rarity, name, type, time);
DESCRIBE(BannerRecordsData, Object, bannerId, records);
DESCRIBE(GachaDiskData, BaseDiskData, rollsDic, sumRollsDic, dailyRolls, lastSSRDic, lastURDic, recordsDatas, dice);

static const DateTime FirstDay(1899, 12, 30);
double RecordsListData::DaysOf(const DateTime& time) { return DateTime(time.ticks).DaysSince(FirstDay); }
// The reverse of DaysOf, with the time of day in the fraction: 1.5 is noon on 1899-12-31.
DateTime RecordsListData::Time() const { return FirstDay.AddDays(time); }

// Raises three counts at once. ResetRollTimes later clears the first and ResetDailyRollTimes the
// third, while the sum per banner runs on.
void GachaDiskData::AddOneRoll(const string& bannerId) {
    rollsDic[bannerId] += 1;
    sumRollsDic[bannerId] += 1;
    ++dailyRolls;
    SetDirty();
}
void GachaDiskData::ResetRollTimes(const string& bannerId) {
    auto* rolls = rollsDic.Find(bannerId);
    // A banner never wished at has no entry; none is made for it and the save stays unmarked.
    if (!rolls) return;
    *rolls = 0;
    SetDirty();
}
void GachaDiskData::ResetDailyRollTimes() {
    dailyRolls = 0;
    SetDirty();
}
void GachaDiskData::SetLastSSR(const string& bannerId, int roll) {
    lastSSRDic[bannerId] = roll;
    SetDirty();
}
void GachaDiskData::SetLastUR(const string& bannerId, int roll) {
    lastURDic[bannerId] = roll;
    SetDirty();
}

// The history of a banner is created with its first record. New ones go to the end, and the oldest
// are dropped from the front until the limit holds.
void GachaDiskData::SaveRecord(const string& bannerId, const Ref<RecordsListData>& record) {
    auto history = recordsDatas.Find([&](auto& known) { return known->bannerId == bannerId; });
    if (!history) {
        history = recordsDatas.Add(New<BannerRecordsData>());
        history->bannerId = bannerId;
    }
    history->records.Add(record);
    while (history->records.Count() > GachaProperties::maxRecordCount) history->records.RemoveAt(0);    // nobody is shown more
    SetDirty();
}
List<Ref<RecordsListData>> GachaDiskData::GetRecords(const string& bannerId) const {
    const auto history = recordsDatas.Find([&](auto& known) { return known->bannerId == bannerId; });
    if (!history) return {};
    // Takes the tail of the list, so a history longer than the limit still shows its newest: with
    // 130 records and a limit of 100, the range starts at 30.
    const int count = history->records.Count(), shown = std::min(count, GachaProperties::maxRecordCount);
    return history->records.Range(count - shown, shown);
}

// ---- dice

void GachaDiskData::OnLoadAfterHandle() {
    // Zero means that this save has no dice yet; a state already there must be kept, or the
    // sequence would start anew at each load.
    if (dice != 0) return;
    const Whim ownDice;    // shops and orders throw the same as ever
    // Setting the lowest bit makes the number odd and so never zero: 6 becomes 7. A zero would
    // look like missing dice at the next load.
    dice = (long long)Dice::Next() | 1;
    MarkDirty();
}
// Resumes the dice from the saved state, throws once and stores the new state. It does not mark
// the save itself; for a granted wish SaveRecord and AddOneRoll do so.
float GachaDiskData::Throw(float most) {
    Dice own{(unsigned long long)dice};
    const float thrown = own.Roll(0.0f, most);
    dice = (long long)own.state;
    return thrown;
}
// Shares its state with the other Throw, so the order of calls decides the results. DrawNext uses
// the number as an index into a list with that many entries, hence the list must not be empty.
int GachaDiskData::Throw(int below) {
    Dice own{(unsigned long long)dice};
    const int thrown = own.Roll(0, below);
    dice = (long long)own.state;
    return thrown;
}
