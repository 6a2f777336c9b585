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
    for (int i = 0; i < favorability.Count(); ++i) favorability[i]->Activation(i < full ? 1 : i == full ? level - float(full) : 0);
    if (!state) return;
    const char* word = level == 1 ? "陌生" : level <= 3 ? "熟悉" : level <= 5 ? "友好" : level <= 8 ? "亲密" : level == 9 ? "挚友" : nullptr;
    if (word) state->ChangeText(Localized(word));
}
void Favorability::UpdateFavorability(const string& npcId) {
    if (auto animal = AnimalModule->GetAnimalData(npcId)) UpdateFavorability(animal->FavorabilityLevel());
    else LogError("Animal data not found for NPC ID: {0}", npcId);
}
