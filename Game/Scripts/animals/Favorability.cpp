/*
 * Draws how much a friend likes the player as a row of hearts, with a word beside it if there is a
 * label. The overload with an id looks up the friend's level and passes it to the one with a
 * number, which does the drawing.
 */
#include "animals/Favorability.h"
#include "animals/AnimData.h"
#include "animals/AnimalModule.h"
#include "ui/Graphic.h"
#include "ui/LocalizationLabel.h"

DESCRIBE(FavorabilityItem, BaseObject, icon);
DESCRIBE(Favorability, BaseObject, (state), favorability);

void FavorabilityItem::Activation(float fill) { icon->Fill(fill); }

void Favorability::UpdateFavorability(float level) {
    const int full = ToInt(std::floor(level));
    // At level 3.4 the first three hearts are full, the fourth is filled to 0.4 and the rest are
    // empty.
    for (int i = 0; i < favorability.Count(); ++i)
        favorability[i]->Activation(i < full ? 1 : i == full ? level - float(full) : 0);
    if (!state) return;
    const float of9 =
        level * 9 / float(AnimData::FavorabilityMaxLevel());    // there are words for nine hearts, however many one can win
    // With a highest level of 18, level 9 becomes 4.5 and reads "友好". The last word needs the full
    // nine, which means the highest level itself.
    state->ChangeText(Localized(of9 <= 1 ? "陌生" : of9 <= 3 ? "熟悉" : of9 <= 5 ? "友好" : of9 < 9 ? "亲密" : "挚友"));
}
void Favorability::UpdateFavorability(const string& npcId) {
    if (auto animal = AnimalModule->GetAnimalData(npcId)) UpdateFavorability(animal->FavorabilityLevel());
    else LogError("Animal data not found for NPC ID: {0}", npcId);
}
