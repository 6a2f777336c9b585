#!/usr/bin/env python3
"""Checks the design tables and the island.

    python3 Tests/Assets/tables.py [folder]      folder is laid out like Assets/, the default
    python3 Tests/Assets/tables.py --join        if all is well, writes what TaskStory.csv has for each task into TaskEvent.csv

Every table tells the checker what its cells hold: the row that begins with "!" gives a type per
column. text int dec flag list ints decs item items pair date odds records colour enum(A/B/C);
">Name" behind a type says that the value must be a key of the table Name.csv.
Prints one line per fault and ends with 1 when there is any.
"""
import csv, io, json, os, re, sys
import xml.etree.ElementTree as ET

HERE = ([a for a in sys.argv[1:] if a != '--join'] + [os.path.join(os.path.dirname(os.path.abspath(__file__)), '../../Assets')])[0]
CFG = os.path.join(HERE, 'Config')
faults = []
def bad(where, what): faults.append('%s: %s' % (where, what))
def stopped(kind, value, trace):
    while trace.tb_next: trace = trace.tb_next
    for f in faults: print(f)
    print('%d faults; mend these first, the rest could not be looked at (line %d: %s %s)' % (len(faults), trace.tb_lineno, kind.__name__, value)); sys.stdout.flush(); os._exit(1)
sys.excepthook = stopped

# ids that the game asks for by name --------------------------------------------------------------
NEED = {
 'Item': '''5001 5002 5003 5004 5005 5006 5007 5009 5010 5013 5016 5104 5105 5106 5201 5202 5203 5207 5208 5211 5217 5218 5219 5220 5221
   5222 5223 5224 5225 5226 5300 5321 5322 5323 5324 8510 8601 9301 9302 9303 9401 10001 8001 8002 8101 8201 8202 8203 8204 8205 8206 8216
   8301 8302 8303 8304 8305 8306 0000''',
 'BuildingObject_SceneInfo': '''2010 2021 3001 3002 3003 3004 3006 3007 3008 3010 3011 3012 3013 3015 3016 3017 3018 3020 3022 3024 3025 3027
   3027_F 3028 3030 3107 1119 Ground_Default Ground_Default_Obstacle Ground_Earth Ground_Grass Ground_Water Ground_Road''',
 'BuildingObject_Tag': 'ShengChan GongNeng ZhuangShi RenGong ZiRan XinYuan WeiLan FeiXu YinCang HuaShi JiaGong XiaoFei YuanLiao DiKuai DiKuai_ZiDingYi ShanShi HuaCao',
 'SceneUnit': 'Tumbro XiaoHu', 'DialogueObject': 'Hero All', 'GameStage': '1',
 'TaskEvent': 'SubmitOrder EntertainmentBuildings EGuide_Farm_1 EHarvesting_Wheat EProduction_Flour_1',
 'objectUnlock': '''ShopingButton CleanObstacle RestToDay EveningPartyWindow TaskEventListUI FishingButton BattlePass DynamicActivitiesButton GuildTask
   AnimalSportsMeeting TodoList AnimalEncyclopedia Announcement Achievement BuildButton EMailButton FriendButton FishingQuest Fishing_Bait Fishing_Pool
   Fishing_WeeklyDoubleScore GameDebugUI GameDebugLogUI GameDebugExpedition Fishing_Debug TestMode RuntimeHierarchy''',
 'PeriodicRefreshInfo': '''RefreshDailyAnimalInteraction RefreshAdventureSchedule RefreshFishingPeriodic RefreshDayTask RefreshSportsStore RefreshProductShop
   RefreshLimitTriggerCountEvent RefreshLongTimeNoLogIn RefreshProductSearch RefreshDailyLogin RefreshDailyExpeditionLevel RefreshDailyGuildItemHelp
   RefreshDailyGuildItemDonate GiveGift BuildingMaterialsExchange RefreshDailyGuildTask RefreshFishingWeeklyDoubleScore RefreshSportsPeriodic
   ProductionLeaderboard RefreshDailyGuildRankReset RefreshGuildSeason RefreshBattlePass GachaLimitedCharacter GachaLimitedBuilding''',
 'Vitality': 'Sport Expedition Fishing Watering EveningParty', 'Activity': 'DailyLogin SevenDayLogin Sports Fishing',
 'ShopTag': 'Diamond Discount Item Sport Product BattlePass Debris Fishing_Decorate', 'ShopItem': 'BuildProp_5111_1',
 'FishingShopTag': 'Rod RodLine RodHook SlotItem TempItem Ship', 'FishUnit': 'Fish_1108',
 'AnimalSportsItem': 'Skiing MudRunning PumpkinTossing TubPaddling PaperAirplaneThrowing TyreRolling', 'RankTypeItem': 'Bronze Silver Gold Platinum Diamond',
 'ScenePerformance': 'WishlistBegins WishlistEnds Gacha_SceneUnit_Get EveningParty_Default',
 'Dialogue': 'EveningParty_Default WishDialogueBegins_Default_1 WishDialogueEnds_Default_1 WishDialogueWait_Default_1',
 'TutorialReset': 'Tutorial_Sport_QTE Tutorial_Gacha Tutorial_Fishing_FirstPlay Tutorial_Fishing_GetFirst Tutorial_Fishing_BuyShip Tutorial_Fishing_AnimalHelp',
 'TutorialPage': 'Fishing BattlePass Rest Custom GuildTask ProductionLeaderboard AnimalSport',
 'Inject': 'ClickEffect_Scene ClickEffect_UI FishBloodEffect_Scene FishingUpdateBait_Scene',
 'Buff': 'Favorability_AddExperience Favorability_AddIncome Favorability_AddSpecialOrder', 'MonthlyCard': '5007', 'language': 'Chinese English',
 'QualityModeSettings': 'Low Medium High',
 'AudiosData': '''Effect_Open_Building Effect_Close_Building Effect_Click_Building Effect_Coins Effect_Experience Effect_Farmland_Planting Effect_Harvesting
   Effect_Start_Production Effect_Build Effect_Ribbon_Cutting Building_Start Building_ConstructionEndFirework RemoveObstacles CloseWindow Button_NormalClick
   AlertWindow_Confirm AlertWindow_Cancle Effect_Fill_Water Effect_Fill_Parcels Effect_Bubblingpopmark-full Effect_clickyvibeconfirmfull TodoList_Jump Left_Flip
   BGM_MainMenu BGM_Loading BGM_GameScene_DayM BGM_GameScene_Day1 BGM_GameScene_Day2 BGM_GameScene_Day3 BGM_GameScene_SunSet BGM_GameScene_Night1
   BGM_GameScene_Night2 BGM_GameScene_Night3 BGM_MatchThreeGame BGM_MatchThreeScene BGM_Gacha BGM_Fishing BGM_FishingPool BGM_Sport BGM_MiningScene''',
 'GlobalSetting': '''DefaultWarehouseCapacity WarehouseBuildingMaterials WarehouseCapacityByLevel DefaultAvatar DefaultPlayerName AccelerationScrollTime StartGameBehavior
   InitialAnimals WinAddIntegralValue FailSubIntegralValue DrawAddIntegralValue WinAddMedalValue FailSubMedalValue DrawAddMedalValue BronzeUpgradeNeedIntegral
   SilverUpgradeNeedIntegral GoldUpgradeNeedIntegral PlatinumUpgradeNeedIntegral IsRuntimeMode IsTestMode ClickAnimalCountRefresh GreetStatQuit NextGreetRefresh
   UnlockShipLevels DailyRewards1 DailyRewards2 DailyRewards3 DailyRewardsNeedNumber1 DailyRewardsNeedNumber2 DailyRewardsNeedNumber3 LevelMax
   UnlockProductFieldsNeedDiamond DefaultUnlockProductFields CameraMode OrderSubmitCD OrderRefreshCD IsVersionDeployment ShowClickTipsTaskList MaxDailyRollTimes
   MapSize MapCellOffset FishingLineDecreaseValue FishingInitialStorage FishingLowestThrowSpeed FadeUIInterval AddFriendshipPoints ProductionPointsCoefficient
   DailyLoginActivityDays RenovateRewardItems NoviceOrder1 OrderUnlockByLivability FishStruggleParamByType OverrideNetWorkTime EveningPartyBaseReward
   BattlePassMaxWeekExp BattlePassLevelUpExp CurrentBattlePassId BattlePassCurrency_Advanced BattlePassCurrency_Top BattlePassTopExp BattlePassLevelDiamond
   BattlePassMaxLevel FishingAquariumLureValue FishingChestProbability FishingChestMaxCount FishingPropMaxCount FishingAquariumMaxFishCount CameraDistanceLerp_Far
   CameraDistanceLerp_Medium CameraDistanceLerp_Close OriginMarketProductCount NotSaveGame SSRToStoneCount URToStoneCount FishingLevelUpNeedScore
   FishingWeeklyDoubleScore IsAlphaMode SpecialOrderReward BuffResearchLabUnlockInfo FishingInitialMedal DayNightTimeSpeed AnimalSportsRefreshOpponentCD
   MoveSensitivity ZoomSensitivity CreateGuildNeedCount StickerMaxCount GuildMemberMaxCount DonateItemMaxTimes DonateItemGetRewardCount ChatInputCount ChatLogCount
   GuildQuitCDHours FriendMaxCount TestRewardEmId RankingMaxCount GameVersion''',
 'AnimalGlobalSetting': '''AnimalMaxLevel ProduceAttenuationMagnification ExpItemList ExpItemListNeedGold AdvancedLevel LevelMaxNeedExp LevelGrowthFactor
   FavorabilityMaxLevel FavorabilityLevelMaxNeedExp IncreaseFavorability_SubmitOrder IncreaseFavorability_FirstInteraction IncreaseFavorability_SportsMeeting
   IncreaseFavorability_Adventure IncreaseFavorability_WishfulBuildings IncreaseFavorability_Gift IncreaseFavorability_GiftSuccess IncreaseFavorability_GiftNumber
   MushroomConversionRatio AdvancedVITToFishRatio FishingAnimalMaxCount'''}
AFLOAT = ('4005', '4304')       # things that stand on water only
OTHER_KEY = {'AnimalGift': 'ItemIndex', 'BuffResearchLab': 'LinkBuffId'}
ITEM_SETTINGS = 'DailyRewards1 DailyRewards2 DailyRewards3 RenovateRewardItems SpecialOrderReward EveningPartyBaseReward ExpItemList'.split()
# what a task of each kind expects: c recipe, b building, t tag, u unit, f fish, n number, p phase, r rank; small = may be left out
KIND = dict(Plant='cnp', Build='bnp', Production='cnp', Harvest='cnp', Order='nP', Trade='np', Rename='nP', CleanObstacle='np', JumpStep='xnX', Sleep='', Login='nP',
 Level='n', Livability='n', FillGround='', StoreLevelUp='nP', HookFish='fnP', ParticipateSport='nP', Adventure='nP', RankType='r', BuildByTag='tn', ClickUnit='uN', TaskEventGroup='',
 Upgrade='N', Gacha='nP', HavingAnimals='xnp', Friend='np', GiveGift='np', HoldParty='nP', TownHelp='np', Interaction='np', AnimalSettled='np', RisingStar='np', GuildMission='np',
 GuildAssistance='nP', Socializing_Watering='nP', Socializing_GivingProps='nP', Socializing_UseShipHelp='nP', JoinTheGuild='', CultivateAnimals='nP', AnimalBreakthrough='np',
 AdventureStar='np', SummonFish='fnp', CollectShip='np', CollectFishingRod='np', FishingCatalog='xn', FossilCatalogNumber='n', ScientificResearch='n', IdentificationFossils='nP')
PHASE = dict(Plant='Start Complete Statistics', Harvest='Complete Statistics', Interaction='Statistics', AnimalSettled='Statistics', GiveGift='Start Statistics',
 RisingStar='Statistics', HavingAnimals='Statistics', GuildMission='Statistics', CollectShip='Statistics', CollectFishingRod='Statistics')
ACTIONS = 'None SetItem MoveToPoint UnitPlayAnimation Dialogue StoryMode ScenePerformance PlayDynamicComics StartTaskEvent ScreenEffect PlayTextCG SetUnlock CompleteAllProduction UnlockAnimal EveningPartyPerformance OpenWindow SetTimeLock ShakeScreen AddSleepScenePerformance ChangeState InteractWithBuilding AddBuildingToScene ActionShowTutorial ActionJumpToBuilding ActionOpenTutorialPageWindow ShowAnnouncementWindow ShowDialogueCGWindow'.split()
ACT_REF = dict(SetItem=(1, 'Item'), Dialogue=(0, 'Dialogue'), ScenePerformance=(0, 'ScenePerformance'), EveningPartyPerformance=(0, 'ScenePerformance'), StartTaskEvent=(0, 'TaskEvent'), SetUnlock=(0, 'objectUnlock'), UnlockAnimal=(0, 'SceneUnit'), ActionShowTutorial=(0, 'TutorialReset'))
BEHAVIOUR = re.compile(r'^(BehaviorContent|CompletionBehavior|StartBehavior|LevelUpBehavior|SelectBehavior[A-F])$')

# reading -----------------------------------------------------------------------------------------
def cells(text):
    rows, row, cur, st = [], [], '', 'line'
    for line in text.lstrip('\ufeff').splitlines():
        for c in line:
            if st == 'quoted':
                if c == '"': st = 'quote'
                else: cur += c
            elif c == ',': row.append(cur); cur = ''; st = 'start'
            elif c == '"':
                if st == 'quote': cur += '"'; st = 'quoted'
                elif st in ('line', 'start'): st = 'quoted'
                else: cur += '"'
            else: cur += c; st = 'quoted' if st == 'quote' else 'value'
        if st == 'quoted': cur += '\r\n'; continue
        if st != 'line': row.append(cur)
        rows.append(row); row, cur, st = [], '', 'line'
    if st == 'quoted': bad('', 'a quote is never closed')
    return rows

class Table:
    def __init__(s, path):
        s.path = path; s.name = os.path.basename(path)
        rows = cells(open(os.path.join(CFG, path + '.csv'), encoding='utf-8').read())
        s.cols = [c for c in rows[0] if c]
        if len(s.cols) < 2: bad(path, 'needs two columns')
        if len(set(s.cols)) < len(s.cols): bad(path, 'a column name occurs twice')
        s.types = {}; s.rows = []; s.by = {}
        key = OTHER_KEY.get(s.name, s.cols[0])
        for r in rows[1:]:
            if not r or not r[0] or r[0][0] == '#': continue
            if r[0][0] == '!': s.types = dict(zip(s.cols, [r[0][1:]] + r[1:])); continue
            if len(r) > len(s.cols): bad(path, 'row %s has %d cells, the header %d' % (r[0], len(r), len(s.cols)))
            d = dict(zip(s.cols, r + [''] * (len(s.cols) - len(r))))
            if d[key] in s.by: bad(path, 'key %s occurs twice' % d[key])
            else: s.by[d[key]] = d; s.rows.append(d)
        if len(s.types) != len(s.cols) or '' in s.types.values(): bad(path, 'the type row does not fit the columns')

T = {}
for folder, _, files in os.walk(CFG):
    for f in sorted(files):
        if f.endswith('.csv'):
            t = Table(os.path.relpath(os.path.join(folder, f[:-4]), CFG).replace(os.sep, '/')); T[t.name] = t
for n in 'Item BuildingObject_SceneInfo BuildingObject_Tag BuildingObject_Data BuildingObject_Combine BuildingObject_CleanObstacle TaskEvent Level objectUnlock GlobalSetting localize_CN localize_EN'.split():
    if n not in T: sys.exit('the table %s is missing' % n)
def has(table, key): return table in T and key in T[table].by
def rows(name): return T[name].rows if name in T else []
def num(x, d=0):
    try: return float(x)
    except (ValueError, TypeError): return d

# 1. notation and references ----------------------------------------------------------------------
isint = re.compile(r'^-?\d+$').match; isdec = re.compile(r'^-?\d+(\.\d+)?$').match
def split(text, sep):
    out, cur, depth = [], '', 0
    for c in text:
        depth += (c == '{') - (c == '}')
        if c == sep and depth == 0: out.append(cur); cur = ''
        else: cur += c
    return out + [cur]
def pairs(text): return [(i.split('#') + [''])[:2] for i in split(text, ';') if i]
def ref(where, table, key):
    if table not in T: bad(where, 'no table %s' % table)
    elif key not in T[table].by: bad(where, '%s is not in %s' % (key, table))
def itemcheck(w, text):
    for i in split(text, ';'):
        if not re.match(r'^[^#;]+#-?\d+$', i): bad(w, 'wanted item#count, found "%s"' % i)
        else: ref(w, 'Item', i.split('#')[0])
def behaviours(w, text):
    for b in split(text, ';'):
        if not b: continue
        v = b.split('#')
        if v[0] not in ACTIONS: bad(w, 'unknown action "%s"' % v[0]); continue
        if v[0] in ACT_REF:
            n, t = ACT_REF[v[0]]
            if len(v) <= n + 1: bad(w, 'action %s lacks its id' % v[0])
            else: ref(w, t, v[n + 1])
        if v[0] == 'EveningPartyPerformance': itemcheck(w, ';'.join('#'.join(v[n:n + 2]) for n in range(2, len(v), 2)))
        if v[0] == 'SetItem' and (len(v) < 4 or v[1] not in ('Add', 'Remove') or not isint(v[3])): bad(w, 'wanted SetItem#Add#item#count, found "%s"' % b)
def condition(w, r):
    k = r['EventCompletionType']; spec = KIND.get(k)
    if spec is None: return bad(w, 'a task of kind %s can never be completed' % (k or 'None'))
    v = r['EventCompletionParameter'].split('#') if r['EventCompletionParameter'] else []
    if len(v) > len(spec): bad(w, 'too many values for %s: %s' % (k, '#'.join(v)))
    for n, c in enumerate(spec):
        x = v[n] if n < len(v) else None
        if x is None:
            if c.islower(): bad(w, '%s needs value %d' % (k, n + 1))
        elif c == 'c' and x != '-1': ref(w, 'BuildingObject_Combine', x)
        elif c == 'b': ref(w, 'BuildingObject_SceneInfo', x)
        elif c == 't': ref(w, 'BuildingObject_Tag', x)
        elif c == 'u': ref(w, 'SceneUnit', x)
        elif c == 'f' and x != '-1': ref(w, 'FishUnit', 'Fish_' + x)
        elif c in 'nN' and (not isint(x) or (int(x) < 1 and k != 'Upgrade')): bad(w, '%s: "%s" is no count' % (k, x))
        elif c in 'pP' and x not in PHASE.get(k, 'Start Complete Statistics').split(): bad(w, '%s is never counted in the phase "%s"' % (k, x))
for t in T.values():
    for r in t.rows:
        for c in t.cols:
            v, ty = r[c], t.types.get(c, 'text')
            w = '%s %s.%s' % (t.name, r[t.cols[0]], c); ty, _, to = ty.partition('>')
            if v == '': continue
            if ty in ('text', 'list'):
                if to:
                    for k in ([v] if ty == 'text' else split(v, ';')):
                        if k: ref(w, to, k)
            elif ty == 'int' and not isint(v): bad(w, '"%s" is no whole number' % v)
            elif ty == 'dec' and not isdec(v): bad(w, '"%s" is no number' % v)
            elif ty == 'flag' and v not in ('0', '1'): bad(w, 'a flag is 1, 0 or empty, not "%s"' % v)
            elif ty in ('ints', 'decs'):
                for x in v.split(';'):
                    if not (isint if ty == 'ints' else isdec)(x): bad(w, '"%s" is no number' % x)
            elif ty in ('item', 'items'):
                if ty == 'item' and ';' in v: bad(w, 'holds one item only')
                itemcheck(w, v)
            elif ty == 'pair' and not re.match(r'^-?[\d.]+#-?[\d.]+$', v): bad(w, 'wanted two numbers a#b, found "%s"' % v)
            elif ty == 'date' and not re.match(r'^\d{4}#\d{1,2}#\d{1,2}$', v): bad(w, 'wanted year#month#day, found "%s"' % v)
            elif ty == 'odds':
                for x in v.split(';'):
                    if not re.match(r'^(White|Green|Blue|Gold|NPC)#\d+$', x): bad(w, 'wanted rarity#percent, found "%s"' % x)
            elif ty == 'colour' and not re.match(r'^#?([0-9A-Fa-f]{3,4}|[0-9A-Fa-f]{6}|[0-9A-Fa-f]{8})$', v): bad(w, '"%s" is no colour' % v)
            elif ty.startswith('enum(') and v not in ty[5:-1].split('/'): bad(w, '"%s" is none of %s' % (v, ty[5:-1][:60]))
            if ty == 'records' and BEHAVIOUR.match(c): behaviours(w, v)
            if c == 'PreCondition':
                for p in split(v, ';'):
                    q = p.split('#')
                    if q[0] not in ('CheckGroup', 'CompletedTaskEvent') or len(q) < 2: bad(w, 'unknown condition "%s"' % p)
                    elif q[0] == 'CompletedTaskEvent': ref(w, t.name, q[1])
        if 'EventCompletionType' in t.cols: condition('%s %s' % (t.name, r[t.cols[0]]), r)
G = {r['key']: r['value'] for r in rows('GlobalSetting')}; A = {r['key']: r['value'] for r in rows('AnimalGlobalSetting')}
behaviours('GlobalSetting StartGameBehavior', G.get('StartGameBehavior', ''))
for k, v in list(G.items()) + list(A.items()):
    if (k in ITEM_SETTINGS or k.startswith('NoviceOrder')) and v: itemcheck('GlobalSetting ' + k, v)
for u in G.get('InitialAnimals', '').split(';'): ref('GlobalSetting InitialAnimals', 'SceneUnit', u)
for i in G.get('WarehouseBuildingMaterials', '').split(';'): ref('GlobalSetting WarehouseBuildingMaterials', 'Item', i)
for i in G.get('ShowClickTipsTaskList', '').split(';'): ref('GlobalSetting ShowClickTipsTaskList', 'TaskEvent', i)
ref('GlobalSetting DefaultAvatar', 'TumbroAvatar', G.get('DefaultAvatar', '')); ref('GlobalSetting CurrentBattlePassId', 'BattlePass', G.get('CurrentBattlePassId', ''))
for r in rows('BannerRewards'): ref('BannerRewards ' + r['RewardId'], dict(Building='BuildingObject_SceneInfo', Item='Item', Character='SceneUnit', Skin='BuildingObject_Skin')[r['Type']], r['Parameter'])

# 2. ids that must exist --------------------------------------------------------------------------
for t, ids in NEED.items():
    for i in ids.split():
        if not has(t, i): bad(t, 'the id %s is missing; the game asks for it by name' % i)
B = T['BuildingObject_SceneInfo'].by; TAG = T['BuildingObject_Tag'].by; DATA = T['BuildingObject_Data'].by
UNLOCK = {}
for r in rows('BuildingObject_Unlock'): UNLOCK.setdefault(r['UnlockBuildingId'], []).append(r)
TASK = T['TaskEvent'].by; REC = T['BuildingObject_Combine'].by; CLEAN = T['BuildingObject_CleanObstacle'].by
makers = {}
for r in rows('BuildingObject_CombineLink'): makers.setdefault(r['CombineId'], []).append(r['BuildingId'])
for c in REC:
    if c not in makers: bad('BuildingObject_Combine ' + c, 'no building makes it')
    for b in makers.get(c, []):
        if B.get(b, {}).get('BuildingTag') not in ('JiaGong', 'XiaoFei') and B.get(b, {}).get('BuildingObjectType') != 'Farm': bad('BuildingObject_Combine ' + c, 'building %s shows no making panel' % b)
        if not has('Buff', 'BuildingBuff_' + b): bad('Buff', 'BuildingBuff_%s is missing' % b)
        if not has('BuildingObject_TownHall', b): bad('BuildingObject_TownHall', 'no row for %s' % b)
def picture(folder, name): return any(os.path.exists(os.path.join(HERE, folder, name + end)) for end in ('.svg', '.png'))
SCENE_OBJECTS = set(' '.join(v for e in ET.parse(os.path.join(HERE, 'Scene/SceneObject/templates.xml')).iter() for k, v in e.items() if k in ('for', 'name')).split())
for b, r in B.items():
    tag = TAG.get(r['BuildingTag'], {}); hidden = r['BuildingTag'] in ('YinCang', 'FeiXu', 'RenGong', 'HuaShi') or b == 'Ground_Default_Obstacle'
    if not hidden and b not in UNLOCK: bad('BuildingObject_SceneInfo ' + b, 'no unlock row, so nobody can build it')
    if not r['FloorSpace']: bad('BuildingObject_SceneInfo ' + b, 'no floor space')
    if tag.get('IsObstacle') != '1' and b not in DATA: bad('BuildingObject_SceneInfo ' + b, 'no data row')
    if r['LastLevelBuilding'] and sum(x['LastLevelBuilding'] == r['LastLevelBuilding'] for x in B.values()) > 1: bad('BuildingObject_SceneInfo ' + b, 'two buildings grow from %s' % r['LastLevelBuilding'])
    layer = tag.get('BuildingType')
    if layer in ('SceneObject', 'GroundObject') and not picture('Scene/%s/Icon' % layer, r['BuildingIcon'] or b): bad('BuildingObject_SceneInfo ' + b, 'no picture for the menu, %s in Scene/%s/Icon' % (r['BuildingIcon'] or b, layer))
    if layer == 'SceneObject' and r['BuildingRes'] not in SCENE_OBJECTS: bad('BuildingObject_SceneInfo ' + b, 'Scene/SceneObject/templates.xml makes no %s' % r['BuildingRes'])
for b, w in (('3007', 'MuseumWindow'), ('3020', 'MiningGameWindow'), ('3022', 'BuffDeviceWindow')):
    if b in B and B[b]['LinkWindow'] != w: bad('BuildingObject_SceneInfo ' + b, 'must open ' + w)
for i in rows('Item'):
    if not picture('Icon/Item', i['ItemId']): bad('Item ' + i['ItemId'], 'no picture in Icon/Item')
    if i['Type'] in ('14', '16') and not has('BuildingObject_Unlock', i['ItemId']): bad('Item ' + i['ItemId'], 'a building plan needs an unlock row of the same id')
if TAG.get('DiKuai', {}).get('BlendGroundLayer'): bad('BuildingObject_Tag DiKuai', 'the meadow must have no layer, it wipes the others')
if TAG.get(B.get('Ground_Water', {}).get('BuildingTag'), {}).get('BlendGroundLayer') != 'Water': bad('BuildingObject_Tag', 'the layer of Ground_Water must be "Water"')
for u in rows('SceneUnit'):
    if u['IsNPC'] != '1' and u['NotManual'] != '1':
        for t in ('AnimalInfo', 'AnimalStarLevelUp', 'AnimalAdvancedLevelUp', 'npc', 'SceneUnitAI'):
            if not has(t, u['SceneUnitId']): bad(t, 'no row for %s' % u['SceneUnitId'])
if len(rows('SceneUnit')) > 1 and rows('SceneUnit')[1]['SceneUnitId'] != 'XiaoHu': bad('SceneUnit', 'the second row is the default friend, XiaoHu')
for table, key in ('GameStage', 'GameStageID'), ('ExpeditionLevel', 'LevelId'):
    if [r[key] for r in rows(table)] != [str(n + 1) for n in range(len(rows(table)))]: bad(table, 'rows must be numbered 1, 2, 3 ..')
for n in range(1, int(num(G.get('LevelMax'))) + 1):
    if num(T['Level'].by.get(str(n), {}).get('LevelUpExp', '0')) <= 0: bad('Level', 'level %d has no experience' % n)
for a, b in (('LevelRewards', 'LevelRewardsItemWeight'),):
    for r in rows('ExpeditionLevel'):
        if len(r[a].split(';')) != len(r[b].split(';')): bad('ExpeditionLevel ' + r['LevelId'], 'rewards and weights differ in number')
CN, EN = T['localize_CN'].by, T['localize_EN'].by
for k in CN:
    if not EN.get(k, {}).get('text'): bad('localize_EN', 'no English for ' + k)
SHARED = {'UI_FrameWork_FailResponse'}   # two notices, one key: in Chinese each shows its own words
for k in EN:
    if k.startswith('UI_') and k not in CN and k not in SHARED: bad('localize_CN', 'no Chinese for ' + k)
words = {}      # the English of a cell has the key <table>_<column>_<row>
for k in EN:
    if k.startswith(('UI_', 'Service_')) or not k.isascii(): continue      # sentences of the code, by their key or by their Chinese
    for t in T.values():
        p = t.name[0].lower() + t.name[1:] + '_'
        c = [c for c in t.cols if k.startswith(p + c + '_') and k[len(p + c) + 1:] in t.by]
        if c: words.setdefault((t.name, c[0]), set()).add(k[len(p + c[0]) + 1:]); break
    else:
        if k not in CN: bad('localize_EN', 'no cell belongs to ' + k)
for (t, c), ks in words.items():
    for k, r in T[t].by.items():
        if r[c] and k not in ks: bad('localize_EN', 'no English for %s %s.%s' % (t, k, c))
for r in rows('language'):
    if not os.path.exists(os.path.join(CFG, r['file'] + '.csv')): bad('language ' + r['id'], 'no file ' + r['file'])

# 3. the island -----------------------------------------------------------------------------------
size = [int(x) for x in G.get('MapSize', '96#96').split('#')]
land = {}
for r in ET.parse(os.path.join(CFG, 'Scene/IslandLand.asset')).getroot().iter('IslandLandRow'):
    if len(r.get('cells')) != size[0]: bad('IslandLand', 'row %s has %d cells' % (r.get('y'), len(r.get('cells'))))
    for x, c in enumerate(r.get('cells')): land[x, int(r.get('y'))] = c
if len(land) != size[0] * size[1]: bad('IslandLand', 'the map needs %d x %d cells' % tuple(size))
inside = lambda c: land.get(c, '.') != '.'
M = json.load(open(os.path.join(CFG, 'DefaultMap.json'), encoding='utf-8'))
if M.get('mapVerNumber') != 4: bad('DefaultMap', 'mapVerNumber must be 4')
ground = {}
for g in M['groundObjectSaveDatas']:
    c = g['point']['x'], g['point']['y']; w = 'DefaultMap ground %d,%d' % c
    if c in ground: bad(w, 'painted twice')
    if not inside(c): bad(w, 'lies in the open sea')
    if not 1 <= len(g['blendDatas']) <= 2: bad(w, 'one or two layers')
    for l in g['blendDatas']:
        if l['groundId'] not in B: bad(w, 'unknown ground ' + l['groundId'])
        elif TAG[B[l['groundId']]['BuildingTag']]['BlendGroundLayer'] != l['layerName']: bad(w, 'layer "%s" does not fit %s' % (l['layerName'], l['groundId']))
    ground[c] = g['blendDatas'][-1]['groundId'] if g['blendDatas'] else ''
O = {}
for o in ET.parse(os.path.join(CFG, 'Scene/SceneObstacleConfig.asset')).getroot().iter('ObstacleInfo'):
    x, y = map(int, o.get('position').split()); w, h = map(int, o.get('size').split()); u = o.get('uId')
    if u in O: bad('SceneObstacleConfig ' + u, 'occurs twice')
    O[u] = dict(x=x, y=y, w=w, h=h, nb=[n.strip() for n in o.get('neighborUIds', '').split(';') if n.strip()])
def area(o): return [(x, y) for x in range(o['x'], o['x'] + o['w']) for y in range(o['y'], o['y'] + o['h'])]
def touch(a, b):
    ox = min(a['x'] + a['w'], b['x'] + b['w']) - max(a['x'], b['x']); oy = min(a['y'] + a['h'], b['y'] + b['h']) - max(a['y'], b['y'])
    return (ox == 0 and oy > 0) or (oy == 0 and ox > 0)
wild = {}
for u, o in O.items():
    w = 'SceneObstacleConfig ' + u
    if u not in CLEAN: bad(w, 'no row in BuildingObject_CleanObstacle')
    for c in area(o):
        if c in wild: bad(w, 'overlaps %s at %d,%d' % ((wild[c],) + c)); break
        if land.get(c) != 'R': bad(w, 'cell %d,%d is not marked as land under ruins' % c); break
        if ground.get(c) == 'Ground_Water': bad(w, 'stands in water at %d,%d' % c); break
        wild[c] = u
    for n in o['nb']:
        if n not in O: bad(w, 'unknown neighbour ' + n)
        elif not touch(o, O[n]): bad(w, 'does not touch its neighbour %s, which would open it too late' % n)
for u in CLEAN:
    if u not in O: bad('BuildingObject_CleanObstacle ' + u, 'stands nowhere on the island')
for c, v in land.items():
    if v == 'R' and c not in wild: bad('IslandLand', 'cell %d,%d is marked as ruins, but there are none' % c); break
stand, owned = {}, {}       # stand has half cells: fences stand on them
for u, d in M['dynamicCellObjectSaveDatas'].items():
    b = d['buildingObjectId']; x, y = [d['point'][a] + d['offset'][a] for a in 'xy']; w = 'DefaultMap %s at %g,%g' % (b, x, y)
    if b not in B: bad(w, 'unknown building'); continue
    owned[b] = owned.get(b, 0) + 1
    sx, sy = [num(v) for v in B[b]['FloorSpace'].split('#')]
    fixed = B[b]['NotMoveByRuntime'] == '1'; water = b in AFLOAT
    if num(DATA.get(b, {}).get('NeedTime', '0')) > 0: bad(w, 'takes time to build, so it would start as a building site')
    if any(v * 2 % 1 for v in (x, y, sx, sy)): bad(w, 'does not fit the half cells'); continue
    for h in [(i, j) for i in range(int(x * 2), int((x + sx) * 2)) for j in range(int(y * 2), int((y + sy) * 2))]:
        c = h[0] // 2, h[1] // 2
        if not inside(c): bad(w, 'stands in the open sea at %d,%d' % c); break
        if h in stand: bad(w, 'overlaps %s at %d,%d' % ((stand[h],) + c)); break
        if c in wild and B[b]['BuildingTag'] != 'YinCang': bad(w, 'lies under the ruins %s' % wild[c]); break
        if ground.get(c) == 'Ground_Water' and not water and not fixed: bad(w, 'stands in water at %d,%d' % c); break
        if ground.get(c) != 'Ground_Water' and water: bad(w, 'must float, but %d,%d is land' % c); break
        stand[h] = b
    if not fixed and not inside((round(x + sx), round(y + sy))): bad(w, 'touches the edge of the map and would be put into storage')
with open(os.path.join(CFG, 'Services/Island.csv'), encoding='utf-8') as added:        # what a neighbour has added to the same map
    for r in csv.DictReader(added):
        if r['BuildingId'] not in B: continue
        x, y = int(r['X']), int(r['Y']); sx, sy = [num(v) for v in B[r['BuildingId']]['FloorSpace'].split('#')]; w = 'Services/Island %s at %d,%d' % (r['BuildingId'], x, y)
        for h in [(i, j) for i in range(x * 2, int((x + sx) * 2)) for j in range(y * 2, int((y + sy) * 2))]:
            c = h[0] // 2, h[1] // 2
            if not inside(c) or h in stand or c in wild or ground.get(c) == 'Ground_Water': bad(w, 'has no room at %d,%d' % c); break
            stand[h] = r['BuildingId']
for b in ('3001', '3002', '3016'):
    if b not in owned: bad('DefaultMap', 'needs a %s from the first day' % b)
for b, n in owned.items():
    lim = [int(r['UnlockCount']) for r in UNLOCK.get(b, []) if num(r['UnlockLevel']) <= 1]
    if B[b]['BuildingTag'] not in ('YinCang',) and -1 not in lim and sum(lim) < n: bad('BuildingObject_Unlock ' + b, '%d stand on the first map, but only %d are allowed' % (n, sum(lim)))
road = {c for c, g in ground.items() if g == 'Ground_Road'}
if not any(all((x + i, y) in road for i in range(10)) or all((x, y + i) in road for i in range(10)) for x, y in road): bad('DefaultMap', 'no straight path of ten cells, so nobody takes a walk')

# 4. can everything be done when it is asked for? --------------------------------------------------
start, todo = {}, []
flags = {}
def act(text, level):
    for b in split(text, ';'):
        v = b.split('#')
        if v[0] == 'StartTaskEvent' and len(v) > 1: todo.append((v[1], level))
        if v[0] == 'SetUnlock' and len(v) > 1: flags[v[1]] = min(level, flags.get(v[1], 99))
act(G.get('StartGameBehavior', ''), 1)
for r in rows('Level'): act(r['LevelUpBehavior'], int(num(r['Level'])))
while todo:
    t, l = todo.pop(0)
    if t in start and start[t] <= l or t not in TASK: continue
    start[t] = l; act(TASK[t]['StartBehavior'], l); act(TASK[t]['CompletionBehavior'], l)
def follow(t): return [b.split('#')[1] for c in ('StartBehavior', 'CompletionBehavior') for b in split(TASK.get(t, {}).get(c, ''), ';') if b.startswith('StartTaskEvent#')]
for t in TASK:
    far, new = set(), follow(t)
    while new:
        n = new.pop()
        if n not in far: far.add(n); new += follow(n)
    if t in far: bad('TaskEvent ' + t, 'starts itself again in the end')
    if len(far) > 48: bad('TaskEvent ' + t, 'more than 48 tasks hang on it')
for t in TASK:
    if t not in start and t not in ('SubmitOrder', 'EntertainmentBuildings'): bad('TaskEvent ' + t, 'nothing ever starts it')
for u in ('BuildButton', 'CleanObstacle'):
    if has('objectUnlock', u) and u not in flags and num(T['objectUnlock'].by[u]['UnlockLevel']) <= 1: bad('objectUnlock ' + u, 'level 1 is never "reached": a task must open it')
opened = set()                                               # by levels alone: whoever is fast has not done the tasks yet
for r in rows('Level'):
    for v in [b.split('#') for b in split(r['LevelUpBehavior'], ';')]:
        if v[0] == 'SetUnlock': opened.add(v[1])
        kind = TASK.get(v[1], {}).get('EventCompletionType') if v[0] == 'StartTaskEvent' else ''
        if kind in T['objectUnlock'].by and kind not in opened: bad('Level ' + r['Level'], '%s begins before %s is open' % (v[1], kind))
def buildable(b, level, want=1, seen=()):
    """how many of building b a player of this level can own"""
    if owned.get(b, 0) >= want: return True
    ok = 0
    for r in UNLOCK.get(b, []):
        if num(r['UnlockLevel']) <= level and (not r['UnlockItemId']):
            if r['UnlockCount'] == '-1': ok = 9999
            else: ok += int(r['UnlockCount'])
    if ok < want: return False
    return all(available(i, level, seen + (b,)) for i, n in pairs(DATA.get(b, {}).get('CompleteNeedItem', '')))
def gifts(level):
    g = set()
    for t, l in start.items():
        if l <= level: g |= {i for i, n in pairs(TASK[t]['RewardItemList'])}
    for u, r in CLEAN.items():
        if num(r['CleanNeedLevel']) <= level: g |= {i for i, n in pairs(r['Rewards'])}
    return g
def available(item, level, seen=()):
    if item in ('5001', '5003') or item in gifts(level): return True
    if item in seen: return False
    for c, r in REC.items():
        if item in [i for i, n in pairs(r['Production'])] and makable(c, level, seen + (item,)): return True
    return False
def makable(c, level, seen=()):
    r = REC[c]
    if num(r['UnlockLevel']) > level or not any(buildable(b, level, 1, seen) for b in makers.get(c, []) if b not in seen): return False
    return all(available(r['Stuff' + x], level, seen) for x in 'ABCD' if r['Stuff' + x])
for c, r in REC.items():
    l = int(num(r['UnlockLevel']))
    if not makable(c, l): bad('BuildingObject_Combine ' + c, 'opens at level %d, but its building or a part of it cannot be had yet' % l)
cosy = sum(num(DATA.get(b, {}).get('Livability')) * n for b, n in owned.items())
def possible(w, r, level, main=True):
    k = r['EventCompletionType']; v = (r['EventCompletionParameter'].split('#') + [''] * 3)[:3]
    if k in ('Plant', 'Harvest', 'Production') and v[0] != '-1' and v[0] in REC:
        if not makable(v[0], level): bad(w, 'asks at level %d for %s, which cannot be made yet' % (level, v[0]))
        farm = any(B.get(b, {}).get('BuildingObjectType') == 'Farm' for b in makers.get(v[0], []))
        if farm != (k != 'Production'): bad(w, '%s does not fit the recipe %s' % (k, v[0]))
    if k == 'Build' and v[0] in B:
        if not buildable(v[0], level, int(num(v[1]))): bad(w, 'asks at level %d for %s x %s, which cannot be built yet' % (level, v[1], v[0]))
        elif owned.get(v[0], 0) >= num(v[1]): bad(w, 'is done before it starts: %d of %s already stand there' % (owned[v[0]], v[0]))
    if k == 'BuildByTag': bad(w, 'tasks that count a whole tag count one too many')
    if k == 'CleanObstacle' and main:
        if v[1] != 'Statistics': bad(w, 'the ruins may all be gone when it starts; count all that were ever cleared')
        if flags.get('CleanObstacle', 99) > level: bad(w, 'clearing is not open yet at level %d' % level)
        free = sum(num(c['CleanNeedLevel']) <= level and not c['UnlockBuildId'] and c['AreaIndex'] == '1' and all(available(i, level) for i, n in pairs(c['CleanNeedProp'])) for c in CLEAN.values())
        if num(v[0]) > free: bad(w, 'asks for more ruins than can be cleared at level %d' % level)
    if k == 'Livability':
        top = 0
        for b, d in DATA.items():
            lv = num(d['Livability'])
            for u in UNLOCK.get(b, []):
                if num(u['UnlockLevel']) <= level and lv: top += 9999 if u['UnlockCount'] == '-1' else lv * int(u['UnlockCount'])
        if num(v[0]) <= cosy: bad(w, 'is done before it starts: comfort is %d on the first day' % cosy)
        if num(v[0]) > top: bad(w, 'comfort %s cannot be reached at level %d' % (v[0], level))
    if k == 'Level' and num(v[0]) > num(G.get('LevelMax')): bad(w, 'level %s does not exist' % v[0])
    gate = dict(HookFish='FishingButton', ParticipateSport='AnimalSportsMeeting', HoldParty='EveningPartyWindow', JoinTheGuild='GuildTask', GuildMission='GuildTask').get(k)
    if gate and num(T['objectUnlock'].by[gate]['UnlockLevel']) > level: bad(w, 'asks at level %d for %s, which opens at %s' % (level, k, T['objectUnlock'].by[gate]['UnlockLevel']))
for t, l in sorted(start.items(), key=lambda x: x[1]): possible('TaskEvent ' + t, TASK[t], l)
for r in rows('DailyTaskEvent'): possible('DailyTaskEvent ' + r['TaskEventId'], r, max(2, num(T['objectUnlock'].by.get(r['UnlockId'], {}).get('UnlockLevel'))), False)
for u, r in CLEAN.items():
    for i, n in pairs(r['CleanNeedProp']):
        if not available(i, num(r['CleanNeedLevel'])): bad('BuildingObject_CleanObstacle ' + u, 'asks at level %s for %s, which cannot be had yet' % (r['CleanNeedLevel'], i))
reach = {u for u in O if CLEAN.get(u, {}).get('UnlockIndex') == '1' or not O[u]['nb'] or CLEAN.get(u, {}).get('UnlockBuildId')}
grow = True
while grow:
    new = {u for u in O if u in CLEAN and u not in reach and any(n in reach and n in CLEAN and num(CLEAN[n]['CleanNeedLevel']) <= num(CLEAN[u]['CleanNeedLevel']) for n in O[u]['nb'])}
    grow = bool(new); reach |= new
for u in O:
    if u not in reach: bad('SceneObstacleConfig ' + u, 'no way leads to it')
for b, rs in UNLOCK.items():
    l = min(num(r['UnlockLevel']) for r in rs)
    for i, n in pairs(DATA.get(b, {}).get('CompleteNeedItem', '')):
        if l > 0 and not available(i, l): bad('BuildingObject_Data ' + b, 'opens at level %d and needs %s, which cannot be had yet' % (l, i))
slots = [num(x) for x in G.get('OrderUnlockByLivability', '0').split(';')]
friends = [u for u in G.get('InitialAnimals', '').split(';') if has('npc', u)]
if sum(x <= cosy for x in slots) > 1: bad('GlobalSetting OrderUnlockByLivability', 'more than one wish at a time on the first day (comfort %d)' % cosy)
if len(friends) < 3: bad('GlobalSetting InitialAnimals', 'the first wishes need three friends or more')
for n in range(1, 20):
    for i, c in pairs(G.get('NoviceOrder%d' % n, '')):
        if not available(i, 2): bad('GlobalSetting NoviceOrder%d' % n, '%s cannot be had by a beginner' % i)
        busy = {u for c, r in REC.items() if i in r['Production'] for b in makers.get(c, []) for u in B[b]['LinkSceneUnit'].split(';')}
        if len(set(friends) - busy) < 2: bad('GlobalSetting NoviceOrder%d' % n, 'nobody is left who could wish for %s' % i)

# 5. shops, seasons, wishes and races ---------------------------------------------------------------
def rising(name, column, most=None):
    v = [num(r[column]) for r in rows(name)]
    if any(a >= b for a, b in zip(v, v[1:])): bad(name, '%s must rise from row to row' % column)
    if v and most is not None and v[-1] > most: bad(name, '%s %d can never be reached; there is %d' % (column, v[-1], most))
def amount(r): return next((int(x) for x in reversed(r['EventCompletionParameter'].split('#')) if isint(x)), 1)
for t in T.values():
    if 'LastShopItemId' not in t.cols: continue
    for i, r in t.by.items():
        w = '%s %s' % (t.name, i); seen, n = {i}, r['LastShopItemId']
        while n in t.by and n not in seen: seen.add(n); n = t.by[n]['LastShopItemId']
        if n: bad(w, 'nobody can ever buy it: %s' % ('its chain runs in a circle' if n in seen else '%s, which comes before it, is not here' % n))
        if num(r['CurrencyValue']) <= 0 or not r['ShopItems']: bad(w, 'needs a price and goods')
        money = dict(Diamond='5006', Shell='5002').get(r['CurrencyType'], r['CurrencyTypeId'])
        if r['CurrencyType'] == 'Item' and not money: bad(w, 'is paid with things, but with which?')
        if r['PeriodicID'] and not num(r['PurchaseQuantityLimit']): bad(w, 'is renewed, but was never limited')
        if money and any(j == money for j, n in pairs(r['ShopItems'])): bad(w, 'sells what it is paid with')
for r in rows('ItemOrder'):
    if num(r['RecoveryCoin']) > num(r['OrderCoin']) // 2 > 0: bad('ItemOrder ' + r['ItemId'], 'the market sells it for %d, the store would pay %s' % (num(r['OrderCoin']) // 2, r['RecoveryCoin']))
ratio = {r['TargetItems']: r['Ratio'] for r in rows('ItemConversion') if r['NeedItems'] == '5300'}
for i, x in zip(('5321', '5322', '5323', '5324'), A.get('MushroomConversionRatio', '').split(';')):
    if num(ratio.get(i)) != num(x): bad('ItemConversion', 'a badge %s costs %s mushrooms, in AnimalGlobalSetting %s' % (i, ratio.get(i), x))
for b, us in UNLOCK.items():    # the first day's exploit: comfort without end for a few coins
    d = DATA.get(b, {}); c = num(d.get('Livability'))
    if c and any(u['UnlockCount'] == '-1' for u in us) and num(d['NeedItem']) < 15 * c: bad('BuildingObject_Data ' + b, 'can be built without end, so a point of comfort must cost 15 coins or more')
# tasks in books of their own
week = [r for r in rows('BattlePassTask') if r['DateType'] == 'Week']
if sum(num(r['Exp']) for r in week) > num(G.get('BattlePassMaxWeekExp')): bad('BattlePassTask', 'a week of tasks gives more than BattlePassMaxWeekExp lets through')
need = num(G.get('BattlePassLevelUpExp')) * (num(G.get('BattlePassMaxLevel')) - 1); have = sum(num(r['Exp']) for r in rows('BattlePassTask'))
if have < need: bad('BattlePassTask', 'gives %d experience, the last level needs %d' % (have, need))
if [r['Level'] for r in rows('BattlePassReward')] != [str(n + 1) for n in range(int(num(G.get('BattlePassMaxLevel'))))]: bad('BattlePassReward', 'needs a row for each level')
for t, some in ('DailyTaskEvent', rows('DailyTaskEvent')), ('BattlePassTask', week), ('SportSeasonTaskEvent', rows('SportSeasonTaskEvent')):
    for r in some:
        if 'Statistics' in r['EventCompletionParameter'] or r['EventCompletionType'] in ('Level', 'Livability', 'Build'): bad('%s %s' % (t, r['TaskEventId']), 'comes back, so it must not count what was done long ago')
rising('DailyTaskEventReward', 'DailyActivity', sum(num(r['DailyActivity']) for r in rows('DailyTaskEvent') if not r['UnlockId'])); rising('DailyLoginTaskEventReward', 'Activity', sum(num(r['Activity']) for r in rows('DailyLoginTaskEvent')))
rising('SeasonStageRewards', 'SeasonTaskRewardReceivedCount', len(rows('SportSeasonTaskEvent')))
if {r['Day'] for r in rows('DailyLoginTaskEvent')} != {str(n + 1) for n in range(int(num(G.get('DailyLoginActivityDays'))))}: bad('DailyLoginTaskEvent', 'needs tasks for each day of DailyLoginActivityDays')
for r in rows('GameStage'):
    for i in r['TargetList'].split(';'):
        g = T['GameStageEvent'].by.get(i, {})
        if g and not (g['BuildingId'] and g['Description']): bad('GameStageEvent ' + i, 'needs a building to look at and a description')
ranks = {}
for r in rows('AchievementTaskEvent'): ranks.setdefault(r['TaskEventListId'], []).append(r)
for i, rs in ranks.items():
    w = 'Achievement ' + i; v = [amount(r) for r in rs]
    if not has('Achievement', i): bad(w, 'has ranks but no row')
    if len(rs) not in (1, 3, 4, 5): bad(w, 'the card knows 1, 3, 4 or 5 ranks, not %d' % len(rs))
    if rs[0]['EventCompletionType'] != 'RankType' and any(a >= b for a, b in zip(v, v[1:])): bad(w, 'each rank must ask for more')
    if any(len(pairs(r['RewardItemList'])) != 1 for r in rs): bad(w, 'the card shows one prize a rank')
for i in T['Achievement'].by if 'Achievement' in T else ():
    if i not in ranks: bad('Achievement ' + i, 'has no ranks')
# fountain, boats, friends' wishes, weather
colour = {}
for r in rows('BannerRewards'):
    if colour.setdefault(r['Parameter'], r['Rarity']) != r['Rarity']: bad('BannerRewards ' + r['RewardId'], '%s is %s in another row' % (r['Parameter'], colour[r['Parameter']]))
for i, b in (T['Banner'].by if 'Banner' in T else {}).items():
    w = 'Banner ' + i; pool = [r for r in rows('BannerRewards') if i in r['RewardsList'].split(';')]; odds = dict(pairs(b['Odds']))
    if sum(num(x) for x in odds.values()) != 100: bad(w, 'the odds add up to %d' % sum(num(x) for x in odds.values()))
    if sum(r['AsFirstReward'] == '1' for r in pool) != 1: bad(w, 'needs one first reward')
    for c in set(odds) | {'Blue', 'Gold'}:
        if not any(r['Rarity'] == c for r in pool): bad(w, 'nothing %s to win' % c)
for r in rows('NoviceTrade'):
    w = 'NoviceTrade ' + r['TradeIndex']
    if len(pairs(r['NeedItemList'])) != len(pairs(r['RewardList'])): bad(w, 'each thing loaded brings one thing back')
    for i, n in pairs(r['NeedItemList']):
        if not available(i, 3): bad(w, '%s cannot be had at level 3, when the boats come' % i)
if not any(num(r['Level']) <= 3 for r in rows('NoviceTradeWithMiningTool')): bad('NoviceTradeWithMiningTool', 'boats come at level 3 and would bring nothing')
for t, l in start.items():
    r = TASK[t]; v = r['EventCompletionParameter'].split('#')[0]
    if r['IsEntertainment'] == '1' and (B.get(v, {}).get('BuildingTag') != 'XinYuan' or B[v]['InteractiveSceneUnit'].split(';')[0] not in r['TaskNPCId'].split(';')): bad('TaskEvent ' + t, 'whoever wishes for %s must be first in InteractiveSceneUnit and in TaskNPCId' % v)
for r in rows('AnimalSportsItem'):
    if r['ClimateId'] and T['ClimateTriggerControl'].by.get(r['ClimateId'], {}).get('Rate') != '0': bad('ClimateTriggerControl', 'the race %s needs a row %s that never starts by itself' % (r['SportsItemEnum'], r['ClimateId']))
# races and care
leagues = ['Bronze', 'Silver', 'Gold', 'Platinum', 'Diamond']; gate = [0] + [num(G.get(l + 'UpgradeNeedIntegral')) for l in leagues[:4]] + [1e9]
if gate != sorted(gate) or num(G.get('FailSubIntegralValue')) > 0: bad('GlobalSetting', 'leagues must rise, and a lost race gives no points')
for n, l in enumerate(leagues):
    if sum(r['RankType'] == l for r in rows('ParticipateAnimal_AI')) < 4: bad('ParticipateAnimal_AI', 'fewer than four teams in %s' % l)
for r in rows('ParticipateAnimal_AI'):
    w = 'ParticipateAnimal_AI ' + r['UsernameID']; n = leagues.index(r['RankType'])
    if not gate[n] <= num(r['Integral']) < gate[n + 1]: bad(w, '%s points are not in %s' % (r['Integral'], r['RankType']))
    if len({r['NpcUnit_%d' % k] for k in range(1, 6)}) < 5 or any(not 1 <= num(r['Level_%d' % k]) <= num(A.get('AnimalMaxLevel')) for k in range(1, 6)): bad(w, 'five different friends of possible levels')
if len({r['Username'] for r in rows('ParticipateAnimal_AI')}) < len(rows('ParticipateAnimal_AI')): bad('ParticipateAnimal_AI', 'two teams have one name')
for r in rows('AnimalStory'):
    v = [num(r['Story_Favorability_%d' % n]) for n in (1, 2, 3)]
    if v != sorted(set(v)) or v[2] > num(A.get('FavorabilityLevelMaxNeedExp')): bad('AnimalStory ' + r['StoryId'], 'the favour for its stories must rise and be reachable')
for r in rows('BuffInstitute'):
    b = T['Buff'].by.get(r['BuffId'], {}); n = sum(bool(r['NeedItems_%d' % k]) for k in range(1, 11))
    if b and (b['BuffSource'] != 'Institute' or num(b['MaxStage']) != n): bad('BuffInstitute ' + r['OrderId'], 'has prices for %d stages, its buff %s' % (n, b['MaxStage']))
# settings
SETS = {'UIColorSettings': 'Confirm Cancel Jump Receive Delete Upgrade MaxLevel Warning GeneralGreenText GeneralGreenShadowText GeneralRedText GeneralRedShadowText NPCDialogueName GeneralBrownText', 'UIRarityColorSettings': 'R SR SSR UR NPC', 'RectSetByTypeConfig': '',
 'HomeConfig': '', 'GroundChunkConfig': '', 'ScriptableObjects/AnimalSportSceneSO': '', 'ScriptableObjects/AnimalSportQTESO': ''}
for f, roles in SETS.items():
    if not os.path.exists(os.path.join(CFG, f + '.asset')): bad(f, 'is missing'); continue
    x = ET.parse(os.path.join(CFG, f + '.asset')).getroot(); types = [e.get('type') for e in x.iter() if e.get('color')]
    if x.tag != os.path.basename(f): bad(f, 'its root must be ' + os.path.basename(f))
    if roles and sorted(types) != sorted(roles.split()): bad(f, 'wants one colour each for ' + roles)
    for e in x.iter():
        if e.get('color') and not re.match(r'^#([0-9A-Fa-f]{6}|[0-9A-Fa-f]{8})$', e.get('color')): bad(f, '"%s" is no colour' % e.get('color'))
        if e.tag == 'GroundChunkLayerConfig': ref(f, 'BuildingObject_Tag', e.get('buildingTagId'))
        names = [d.get('name') for d in e.iter('DecorateData')] if e.tag == 'DecorateListData' else []
        if len(set(names)) < len(names): bad(f, 'two decorations of one name')

# 6. what is said ---------------------------------------------------------------------------------
D = T['Dialogue'].by if 'Dialogue' in T else {}; SHOW = T['ScenePerformance'].by if 'ScenePerformance' in T else {}; STORY = T['TaskStory'].by if 'TaskStory' in T else {}
MOTIONS = 'act_greet act_click1 act_click2 act_click3 act_emoji_happy act_emoji_grieve act_emoji_anger act_emoji_surprise act_emoji_heart'.split()
BUBBLE = re.compile(r'^(Click|FirstClick|DayTalk|Rest|Rain|Thanks|Hello)_([A-Za-z]+)_\d+$')
NODES = '''seq any all loop not wait on send call set log do ActionUnlockNewNPC RandomNextSequence ActionSetEveningPartyNPC BDEveningPartyDialogue BDShowRenameInput BDPlayTween BDInitSceneUnit BDInitWishlistSceneUnit
 BDPlayWishlistBeginsDialogue BDPlayWishlistEndsDialogue BDPlayWishlistWait BDAICheckToWishlistPoint BDAIPlayAnimationAction BDSceneUnitTalk BDStaticObjectTalk LCBDActionStoryMode'''.split()   # add what a tree needs
said = set()            # lines that something begins
def begins(text): return [b.split('#')[1] for b in split(text, ';') if b.startswith('Dialogue#')]
def whole(id):          # a line and all that may follow it
    far, new = [], [id]
    while new:
        i = new.pop(0)
        if i in D and i not in far: far.append(i); new += [D[i]['NextDialogueId']] + [D[i]['SelectDialogue' + x] for x in 'ABCDEF']
    return far
for t in T.values():
    for c in t.cols:
        if BEHAVIOUR.match(c): said |= {i for r in t.rows for i in begins(r[c])}
        if c == 'TaskClickTalkList': said |= {i for r in t.rows for i in r[c].split(';')}
said |= set(begins(G.get('StartGameBehavior', ''))) | {i for i in D if BUBBLE.match(i) or re.match(r'^WishDialogue(Begins|Wait|Ends)_[A-Za-z]+_1$', i)} | {i for i in SHOW if i.startswith('EveningParty_')}
trees = {}
for f in sorted(os.listdir(os.path.join(CFG, 'Story'))) if os.path.isdir(os.path.join(CFG, 'Story')) else []:
    if not f.endswith('.tree'): continue
    mode = []; known = set()
    for n, l in enumerate(open(os.path.join(CFG, 'Story', f), encoding='utf-8')):
        w = 'Story/%s line %d' % (f, n + 1); v = l.split('//')[0].split()
        if not v: continue
        if v[0] == 'var': known.add(v[1]); continue
        if v[0] not in NODES: bad(w, 'unknown node ' + v[0])
        if v[0] == 'do':
            behaviours(w, v[1]); said |= set(begins(v[1]))
            if v[1].startswith('StoryMode#'): mode.append(v[1])
        if v[0] == 'LCBDActionStoryMode': mode += ['StoryMode#' + a[8:] for a in v[1:] if a.startswith('isEnter=')]
        for k, _, x in (a.partition('=') for a in v[1:]):
            if x.startswith('$') and x[1:] not in known: bad(w, 'no variable ' + x)
            if k == 'talkMessage': ref(w, 'Dialogue', x); said.add(x)
            if k == 'sceneUnitId' and x[0] != '$': ref(w, 'SceneUnit', x)
    trees[f[:-5]] = mode
    if mode not in ([], ['StoryMode#Open', 'StoryMode#Close']): bad('Story/' + f, 'opens story mode and must close it again, once')
for i, r in SHOW.items():
    w = 'ScenePerformance ' + i
    if not r['PerformanceGroup'] and (r['PrefabRes'] or i) not in trees: bad(w, 'no tree Story/%s.tree plays it' % (r['PrefabRes'] or i))
    if i.startswith('EveningParty_'):
        if i not in D: bad(w, 'an evening begins with the line of its name')
        if any(o != i and o.startswith(i) for o in SHOW): bad(w, 'another evening begins with this name, so its friends would come, too')
        seats = {D[l]['SceneUnitId'] for l in D if l.startswith(i)}
        if len(seats) > 6: bad(w, '%d friends, but the fire has 6 seats' % len(seats))
for i, r in D.items():
    w = 'Dialogue ' + i; who = r['SceneUnitId']; m = BUBBLE.match(i); options = [x for x in 'ABCDEF' if r['SelectMessage' + x]]
    if not r['Message']: bad(w, 'says nothing')
    if who and not has('DialogueObject', who): bad(w, '%s has no portrait in DialogueObject' % who)
    if not who and not i.startswith('EveningParty_Default') and not re.match(r'^WishDialogue.*_Default_1$', i): bad(w, 'nobody says it')
    if m and who != m[2]: bad(w, 'is said by %s' % who)
    if m and (len(r['Message']) > 22 or len(EN.get('dialogue_Message_' + i, {}).get('text', '')) > 56): bad(w, 'too long for a bubble that stands for 3 seconds')
    if r['LinkAnimation'] and r['LinkAnimation'] not in MOTIONS: bad(w, 'unknown motion ' + r['LinkAnimation'])
    if options and r['NextDialogueId']: bad(w, 'has answers, so nothing else can follow')
    for x in options:
        if not r['SelectDialogue' + x] and not r['SelectBehavior' + x]: bad(w, 'answer %s leads nowhere' % x)
    seen, n = {i}, r['NextDialogueId']
    while n in D and n not in seen: seen.add(n); n = D[n]['NextDialogueId']
    if n in seen: bad(w, 'never ends')
heard = {l for i in said for l in whole(i)}
for i in D:
    if i not in heard: bad('Dialogue ' + i, 'nothing ever leads to it')
for u in T['SceneUnit'].by if 'SceneUnit' in T else ():
    for k in ('Hello', 'Click', 'FirstClick', 'DayTalk', 'Rest'):
        if '%s_%s_1' % (k, u) not in D: bad('Dialogue', 'no line %s_%s_1; the game would show a gap in brackets' % (k, u))
for r in rows('AnimalArchive'):
    for c in r:
        if re.match(r'^(Item_\d_Dialog|OtherItemMessage)', c) and len(EN.get('animalArchive_%s_%s' % (c, r['UnitIndex']), {}).get('text', '')) > 56: bad('AnimalArchive %s.%s' % (r['UnitIndex'], c), 'too long for a bubble that stands for 3 seconds')
# a story never stands between a player and his bread for more than 20 seconds, even if he reads every word
def seconds(text, english): return 0.5 + len(text) / (20 if english else 7)     # as SecondsToRead has it
def telling(id, english):
    if id not in D: return 0
    text = lambda c: EN.get('dialogue_%s_%s' % (c, id), {}).get('text', '') if english else D[id][c]
    return seconds(''.join(text(c) for c in ['Message'] + ['SelectMessage' + x for x in 'ABCDEF' if D[id]['SelectMessage' + x]]), english) + max(telling(D[id][c], english) for c in ['NextDialogueId'] + ['SelectDialogue' + x for x in 'ABCDEF'])
for i in sorted(said & set(D)):
    for english in (False, True):
        if not i.startswith('EveningParty_') and telling(i, english) > 20: bad('Dialogue ' + i, 'takes %.0f seconds to read%s' % (telling(i, english), ' in English' if english else ''))
# and nobody reads a line twice, whoever says it
told = {}
for t, cs in dict(Dialogue=['Message'], TaskEvent=['Description'], GameStageEvent=['Description'], DailyTaskEvent=['Description'], Achievement=['Desc'], objectUnlock=['Description'],
                  Tutorial=['Description'], LoadingTips=['Desc'], AnimalArchive=['Desc']).items():
    for r in rows(t):
        for c in cs:
            key = r[T[t].cols[0]]
            for text, end, least in ((r[c], '[，。！？；]|……|[“”]', 7), (EN.get('%s_%s_%s' % (t[0].lower() + t[1:], c, key), {}).get('text', ''), r'[,.!?;"]', 18)):
                for part in {p.strip('， ') for p in re.split(end, text)}:
                    if len(part) >= least: told.setdefault(part, []).append('%s %s' % (t, key))
for part, where in told.items():
    if len(where) > 1: bad(' and '.join(where), 'both say "%s"' % part)
# does everybody who speaks live on the island by then?
home = {}
for b, rs in UNLOCK.items():
    for u in B[b]['LinkSceneUnit'].split(';') if b in B else (): home[u] = min([home.get(u, 99)] + [num(r['UnlockLevel']) for r in rs])
def both(t, c): return ';'.join(x for x in (TASK[t][c], STORY.get(t, {}).get(c, '')) if x)
def met(t, seen=()):
    v = TASK[t]['EventCompletionParameter'].split('#')[0]; places = [v] + makers.get(v, [])
    return {u for b in places if b in B for u in B[b]['LinkSceneUnit'].split(';')} | {u for o in TASK if t in follow(o) and o not in seen for u in met(o, (t,) + tuple(seen))}
def present(w, text, level, friends):
    for i in begins(text):
        for l in whole(i):
            u = D[l]['SceneUnitId']
            if u and u not in friends and home.get(u, 99) >= level: bad(w, '%s speaks in %s and may not be there yet' % (u, l))
crew = set(G.get('InitialAnimals', '').split(';'))
present('GlobalSetting StartGameBehavior', G.get('StartGameBehavior', ''), 0, crew)
for r in rows('Level'): present('Level ' + r['Level'], r['LevelUpBehavior'], num(r['Level']), crew)
waiting = []
for t in TASK:
    w = 'TaskEvent ' + t; there = both(t, 'TaskNPCId').split(';'); taps = [i for i in both(t, 'TaskClickTalkList').split(';') if i in D]
    if there != [''] and not taps: bad(w, '%s is there for it and has nothing to say when tapped' % there[0])
    if {D[i]['SceneUnitId'] for i in taps} - set(there): bad(w, 'whoever is tapped may say any of its lines: one friend only')
    present(w, both(t, 'StartBehavior'), start.get(t, 1), crew | set(there)); present(w, both(t, 'CompletionBehavior'), start.get(t, 1), crew | set(there) | met(t))
    waiting += [(t, c, x) for c in ('StartBehavior', 'CompletionBehavior', 'TaskNPCId', 'TaskClickTalkList') for x in STORY.get(t, {}).get(c, '').split(';') if x and x not in TASK[t][c].split(';')]
for (t, c), ks in words.items():
    for k in ks:
        if t[0].lower() + t[1:] + '_%s_%s' % (c, k) in CN: bad('localize_CN', 'the cell %s %s.%s says it already' % (t, k, c))
if waiting and '--join' in sys.argv and not faults:
    p = os.path.join(CFG, 'Task/TaskEvent.csv'); out = io.StringIO(); table = csv.writer(out, lineterminator='\n')
    for r in csv.reader(open(p, encoding='utf-8', newline='')):
        for c, x in [(T['TaskEvent'].cols.index(c), x) for t, c, x in waiting if r and r[0] == t]: r[c] = ';'.join(i for i in r[c].split(';') + [x] if i)
        table.writerow(r)
    open(p, 'w', encoding='utf-8').write(out.getvalue()); print('TaskEvent: %d cells written' % len({w[:2] for w in waiting}))
elif waiting: print('%d tasks do not say yet what TaskStory has for them; "tables.py --join" writes it into TaskEvent' % len({w[0] for w in waiting}))

for f in faults: print(f)
print('%d tables, %d rows, %d ruins, %d things on the first map: %s' % (len(T), sum(len(t.rows) for t in T.values()), len(O), len(stand and M['dynamicCellObjectSaveDatas']), '%d faults' % len(faults) if faults else 'all well'))
sys.exit(1 if faults else 0)
