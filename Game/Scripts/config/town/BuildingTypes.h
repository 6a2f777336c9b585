/*
 * Gives names to building kinds, known building ids and tags, so that other code can use these
 * instead of raw values. The ids are text and must stay so: Campfire_Main is "3027_F", which no
 * number could hold.
 */
#pragma once

ENUM(BuildingObjectType, Auto, Farm, Building);
ENUM(BuildingType, SceneObject, GroundObject, ObstacleObject);

/// Buildings that the game knows by their id.
NAMES(BuildingObjectId, (Farm, "2010"), (Order, "3002"), (Ships, "3003"), (Fountain, "3006"), (Institute, "3008"),
    (ResearchLab, "3022"), (TownHall, "3025"), (Signboard, "3010"), (FountainRuins, "3013"), (MineRuins, "3030"), (Tent, "3011"),
    (Stadium, "3012"), (Fishing, "1119"), (Obstacle, "3107"), (ExpeditionFlag, "3015"), (Store, "3001"), (WishBoard, "3016"),
    (FishingPool, "3004"), (Campfire, "3017"), (Guild, "3018"), (Commune, "3024"), (Mining, "3020"), (Campfire_Main, "3027_F"),
    (Tent_Main, "3027"), (LandHouse, "3028"), (Museum, "3007"), (Lamp, "4002"), (Well, "4003"));
// Unlike the building ids, these tags are listed by name alone, without a string beside them.
NAMES(BuildingTagId, ShengChan, GongNeng, ZhuangShi, RenGong, ZiRan, XinYuan, WeiLan, FeiXu, YinCang, HuaShi, JiaGong, XiaoFei,
    YuanLiao, DiKuai, DiKuai_ZiDingYi, ShanShi, HuaCao);
