/*
 * Decodes a friend's row and answers questions about his looks by asking other tables and modules.
 * One CSV line fills three objects: the row, his starting attributes and what each star adds to
 * his limits. When all rows are read, two lookups are built, from unit to unit and from star
 * material to unit. The getters go by TagType for the attribute and by BuildingTag for the houses.
 */
#include "config/animals/AnimalInfoCfg.h"
#include "config/town/BuildingObjectCfg.h"
#include "races/AnimalSportsMeetingModule.h"
#include "ui/UIColorSettings.h"

DESCRIBE(AnimAttributes, Object, InitSpeed, InitPower, InitSkill, InitMaxSpeed, InitMaxPower, InitMaxSkill);
DESCRIBE(StarLevelUpAddMaxValue, Object, StarUpSpeed, StarUpPower, StarUpSkill);
DESCRIBE(AnimalInfoVO, Object, NpcUnit, Name, Desc, MaxSpeed, MaxPower, MaxSkill, MaxProduce, PowerCoefficient, SpeedCoefficient,
    SkillCoefficient, ProduceCoefficient, StarUpSpeedMagnification, StarUpPowerMagnification, StarUpSkillMagnification,
    StarUpProductivityMagnification, DefaultStar, MaxStar, StarUpMaterial, Rarity, Icon, Lines, Dubbing, CollectProperties,
    ToSkinFragments, TagType, BuildingTag, TalentIcon, DesiredGift);
DESCRIBE(AnimalInfoCfg, BaseConfig);
DESCRIBE(AnimalLevelVO, Object, AnimalLevel, Level, LevelUpNeedExp, LevelAttributeValue, LevelProduceValue,
    LevelFishThrowDistance, LevelFishStrengthBroken, LevelFishShipSpeed);
DESCRIBE(AnimalLevelCfg, BaseConfig);

Ref<Sprite> AnimalInfoVO::GetTagSprit() const { return Load<Sprite>(Format("Icon/AttributeTagType/{0}", TagType)); }
string AnimalInfoVO::GetTagName() const { return AnimalSportsMeetingModule::GetAttributesName(TagType); }
Color AnimalInfoVO::GetAttributeColor() const { return AnimalSportsMeetingModule::GetAttributesColor(TagType); }
Color AnimalInfoVO::GetBuildingTagColor() const { return BuildingObject_TagCfg::Instance()->GetTagColor(BuildingTag); }
string AnimalInfoVO::GetSpecialtyBuildingName() const {
    return BuildingObject_TagCfg::Instance()->GetData(BuildingTag)->BuildingTagName;
}
Ref<Sprite> AnimalInfoVO::GetSpecialtyBuildingIcon() const {
    return BuildingObject_TagCfg::Instance()->GetData(BuildingTag)->GetUpperTagIcon();
}
// The picture is named after BuildingTag, while the TalentIcon field holds the hex colour that the
// next method reads.
Ref<Sprite> AnimalInfoVO::GetTalentIcon() const { return Load<Sprite>("Icon/Talent/" + BuildingTag); }
Color AnimalInfoVO::GetTalentIconBgColor() const { return UIColorSettings::GetColorByHex(TalentIcon); }

Ref<AnimalInfoVO> AnimalInfoCfg::OnDecodeCSVHandle(const CSVLine& line, string& key) {
    auto row = New<AnimalInfoVO>();
    // The struct's own 1 and 0.2 are meant for a unit without a row. They are zeroed before
    // ReadFields, so that an empty cell ends up as 0.
    for (float* value : {&row->PowerCoefficient, &row->SpeedCoefficient, &row->SkillCoefficient, &row->ProduceCoefficient,
             &row->StarUpSpeedMagnification, &row->StarUpPowerMagnification, &row->StarUpSkillMagnification,
             &row->StarUpProductivityMagnification})
        *value = 0;    // what an empty cell says
    key = line.GetString("NpcUnit");
    const auto cellOf = [&](const string& name) { return line.data->Find(name); };
    ReadFields(*row, key, cellOf);
    // Comes after ReadFields so that this list is the one that stays. A gift named twice counts
    // once: "1;2;1" gives 1 and 2.
    row->DesiredGift = ConfigUtil::Parser2Hash(line.GetString("DesiredGift"));
    row->AnimAttributes = New<AnimAttributes>();
    row->StarLevelUpAddMaxValue = New<StarLevelUpAddMaxValue>();
    // The limits have no columns of their own: "InitMaxSpeed" loses its first four letters and
    // reads "MaxSpeed", while "InitSpeed" keeps its name.
    ReadFields(*row->AnimAttributes, key,
        [&](const string& name) { return cellOf(StartsWith(name, "InitMax") ? name.substr(4) : name); });
    ReadFields(*row->StarLevelUpAddMaxValue, key, cellOf);
    return row;
}
void AnimalInfoCfg::OnParserEndHandle() {
    CSVConfig::OnParserEndHandle();
    // Emptied first, so that a table read again keeps no units from the last time.
    linkIds.Clear();
    starUpMaterialToNpcUnit.Clear();
    for (auto& row : ConfigList()) {
        linkIds[row->NpcUnit] = row->NpcUnit;
        // If two friends share a material, the later row wins.
        starUpMaterialToNpcUnit[row->StarUpMaterial] = row->NpcUnit;
    }
}
