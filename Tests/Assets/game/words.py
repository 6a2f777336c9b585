"""The words of tables that start something or wait for something: actions, and what tasks ask for."""
import re

from game.tables import bad, is_int, refer, refer_items, split

ACTIONS = '''None SetItem MoveToPoint UnitPlayAnimation Dialogue StoryMode ScenePerformance PlayDynamicComics StartTaskEvent ScreenEffect PlayTextCG SetUnlock
 CompleteAllProduction UnlockAnimal EveningPartyPerformance OpenWindow SetTimeLock ShakeScreen AddSleepScenePerformance ChangeState InteractWithBuilding
 AddBuildingToScene ActionShowTutorial ActionJumpToBuilding ActionOpenTutorialPageWindow ShowAnnouncementWindow ShowDialogueCGWindow'''.split()
# which value is a key, and of which table
ACTION_KEYS = dict(SetItem=(2, 'Item'), Dialogue=(1, 'Dialogue'), ScenePerformance=(1, 'ScenePerformance'), EveningPartyPerformance=(1, 'ScenePerformance'), PlayDynamicComics=(1, 'DynamicComics'), ShowDialogueCGWindow=(1, 'Dialogue'),
                   StartTaskEvent=(1, 'TaskEvent'), SetUnlock=(1, 'objectUnlock'), UnlockAnimal=(1, 'SceneUnit'), ActionShowTutorial=(1, 'TutorialReset'))
ACTION_COLUMN = re.compile(r'^(BehaviorContent|CompletionBehavior|StartBehavior|LevelUpBehavior|SelectBehavior[A-F])$')

# What a task of each kind asks for: c recipe, b building, t tag, u friend, f fish, n number, p phase, r rank, x any; a capital may be left out
TASKS = dict(
    Plant='cnp', Build='bnp', Production='cnp', Harvest='cnp', Order='nP', Trade='np', Rename='nP', CleanObstacle='np', JumpStep='xnX', Sleep='', Login='nP', Level='n',
    Livability='n', FillGround='', StoreLevelUp='nP', HookFish='fnP', ParticipateSport='nP', Adventure='nP', RankType='r', BuildByTag='tn', ClickUnit='uN',
    TaskEventGroup='', Upgrade='N', Gacha='nP', HavingAnimals='xnp', Friend='np', GiveGift='np', HoldParty='nP', TownHelp='np', Interaction='np', AnimalSettled='np',
    RisingStar='np', GuildMission='np', GuildAssistance='nP', Socializing_Watering='nP', Socializing_GivingProps='nP', Socializing_UseShipHelp='nP', JoinTheGuild='',
    CultivateAnimals='nP', AnimalBreakthrough='np', AdventureStar='np', SummonFish='fnp', CollectShip='np', CollectFishingRod='np', FishingCatalog='xn',
    FossilCatalogNumber='n', RepairingFossils='nP', AnimalRisingStar='xN', ScientificResearch='n', IdentificationFossils='nP')
PHASES = dict(Plant='Start Complete Statistics', Harvest='Complete Statistics', GiveGift='Start Statistics', Interaction='Statistics', AnimalSettled='Statistics',
              RisingStar='Statistics', HavingAnimals='Statistics', GuildMission='Statistics', CollectShip='Statistics', CollectFishingRod='Statistics')


def check_actions(where, text):
    for action in split(text):
        if not action: continue
        name, *values = action.split('#')
        if name not in ACTIONS:
            bad(where, f'unknown action "{name}"')
            continue
        if name in ACTION_KEYS:
            place, table = ACTION_KEYS[name]
            if len(values) < place: bad(where, f'action {name} lacks its id')
            else: refer(where, table, values[place - 1])
        if name == 'EveningPartyPerformance': refer_items(where, ';'.join('#'.join(values[n:n + 2]) for n in range(1, len(values), 2)))
        if name == 'SetItem' and (len(values) < 3 or values[0] not in ('Add', 'Remove') or not is_int(values[2])): bad(where, f'wanted SetItem#Add#item#count, found "{action}"')


def keys_of(action, text):
    """'StartTaskEvent#M102' has the key M102."""
    return [part.split('#')[1] for part in split(text) if part.startswith(action + '#')]


def asked(row):
    """What a task asks for, as a list of texts."""
    return row['EventCompletionParameter'].split('#') if row['EventCompletionParameter'] else []


def amount(row):
    """How often: the last number."""
    return next((int(value) for value in reversed(asked(row)) if is_int(value)), 1)


def check_task(where, row):
    kind, values = row['EventCompletionType'], asked(row)
    if kind not in TASKS: return bad(where, f'a task of kind {kind or "None"} can never be completed')
    if len(values) > len(TASKS[kind]): bad(where, f'too many values for {kind}: {"#".join(values)}')
    for place, wanted in enumerate(TASKS[kind]):
        if place >= len(values):
            if wanted.islower(): bad(where, f'{kind} needs value {place + 1}')
            continue
        value = values[place]
        if wanted == 'c' and value != '-1': refer(where, 'BuildingObject_Combine', value)
        elif wanted == 'b': refer(where, 'BuildingObject_SceneInfo', value)
        elif wanted == 't': refer(where, 'BuildingObject_Tag', value)
        elif wanted == 'u': refer(where, 'SceneUnit', value)
        elif wanted == 'f' and value != '-1': refer(where, 'FishUnit', 'Fish_' + value)
        elif wanted in 'nN' and (not is_int(value) or int(value) < 1 and kind != 'Upgrade'): bad(where, f'{kind}: "{value}" is no count')
        elif wanted in 'pP' and value not in PHASES.get(kind, 'Start Complete Statistics').split(): bad(where, f'{kind} is never counted in the phase "{value}"')
