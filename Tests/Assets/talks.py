"""What friends say: short, heard by somebody, said once, by one who is there."""
import re

from game.growth import TASK, begins, makers, next_tasks, unlocks
from game.island import BUILDINGS
from game.tables import bad, by_key, has, num, rows, setting, tables
from game.talks import ANSWERS, BUBBLE, LINE, first_lines, talk
from game.words import asked, keys_of

MOTIONS = 'act_greet act_click1 act_click2 act_click3 act_emoji_happy act_emoji_grieve act_emoji_anger act_emoji_surprise act_emoji_heart'.split()
BUBBLE_LENGTH = dict(chinese=22, english=56)                # it stands for 3 seconds
LONGEST_TALK = 20                                           # seconds between a player and his bread, even if he reads every word


def english(table, column, key): return by_key('localize_EN').get(f'{table[0].lower()}{table[1:]}_{column}_{key}', {}).get('text', '')
def heard(text): return text.replace('<LoadData=UserData#IslandName>', 'Chestnut')         # the player's name


def each_line_is_whole():
    for line, row in LINE.items():
        where, speaker, options = 'Dialogue ' + line, row['SceneUnitId'], [answer for answer in ANSWERS if row['SelectMessage' + answer]]
        if not row['Message']: bad(where, 'says nothing')
        if speaker and not has('DialogueObject', speaker): bad(where, f'{speaker} has no portrait in DialogueObject')
        if not speaker and not line.startswith('EveningParty_Default') and not re.match(r'^WishDialogue.*_Default_1$', line): bad(where, 'nobody says it')
        if row['LinkAnimation'] and row['LinkAnimation'] not in MOTIONS: bad(where, 'unknown motion ' + row['LinkAnimation'])
        if options and row['NextDialogueId']: bad(where, 'has answers, so nothing else can follow')
        for answer in options:
            if not row['SelectDialogue' + answer] and not row['SelectBehavior' + answer]: bad(where, f'answer {answer} leads nowhere')


def bubbles_are_short():
    for line, row in LINE.items():
        if not (bubble := BUBBLE.match(line)): continue
        if row['SceneUnitId'] != bubble[2]: bad('Dialogue ' + line, 'is said by ' + row['SceneUnitId'])
        if len(heard(row['Message'])) > BUBBLE_LENGTH['chinese'] or len(heard(english('Dialogue', 'Message', line))) > BUBBLE_LENGTH['english']: bad('Dialogue ' + line, 'too long for a bubble that stands for 3 seconds')
    for row in rows('AnimalArchive'):
        for column in row:
            if re.match(r'^(Item_\d_Dialog|OtherItemMessage)', column) and len(english('AnimalArchive', column, row['UnitIndex'])) > BUBBLE_LENGTH['english']:
                bad(f'AnimalArchive {row["UnitIndex"]}.{column}', 'too long for a bubble that stands for 3 seconds')


def everybody_has_something_to_say():
    for friend in by_key('SceneUnit'):
        for kind in ('Hello', 'Click', 'FirstClick', 'DayTalk', 'Rest'):
            if f'{kind}_{friend}_1' not in LINE: bad('Dialogue', f'no line {kind}_{friend}_1; the game would show a gap in brackets')


def each_line_is_heard():
    heard = {line for first in first_lines for line in talk(first)}
    for line in LINE:
        if line not in heard: bad('Dialogue ' + line, 'nothing ever leads to it')


def each_talk_ends():
    for line in LINE:
        seen, following = {line}, LINE[line]['NextDialogueId']
        while following in LINE and following not in seen:
            seen.add(following)
            following = LINE[following]['NextDialogueId']
        if following in seen: bad('Dialogue ' + line, 'never ends')


def seconds_to_read(line, in_english, before=()):
    """As SecondsToRead has it, along the longest way."""
    if line not in LINE or line in before: return 0
    row = LINE[line]
    columns = ['Message'] + ['SelectMessage' + answer for answer in ANSWERS if row['SelectMessage' + answer]]
    letters = sum(len(english('Dialogue', column, line) if in_english else row[column]) for column in columns)
    following = [row['NextDialogueId']] + [row['SelectDialogue' + answer] for answer in ANSWERS]
    return 0.5 + letters / (20 if in_english else 7) + max(seconds_to_read(one, in_english, (*before, line)) for one in following)


def no_talk_is_long():
    for line in sorted(first_lines):
        if line.startswith('EveningParty_'): continue
        for in_english in (False, True):
            seconds = seconds_to_read(line, in_english)
            if seconds > LONGEST_TALK: bad('Dialogue ' + line, f'takes {seconds:.0f} seconds to read' + in_english * ' in English')


def nobody_reads_a_sentence_twice():
    columns = dict(Dialogue='Message', TaskEvent='Description', GameStageEvent='Description', DailyTaskEvent='Description', Achievement='Desc', objectUnlock='Description',
                   Tutorial='Description', LoadingTips='Desc', AnimalArchive='Desc')
    places = {}
    for table, column in columns.items():
        for row in rows(table):
            key = row[tables[table].columns[0]]
            for text, ends, shortest in ((row[column], '[，。！？；]|……|[“”]', 7), (english(table, column, key), r'[,.!?;"]', 18)):
                for part in {part.strip('， ') for part in re.split(ends, heard(text))}:
                    if len(part) >= shortest: places.setdefault(part, []).append(f'{table} {key}')
    for part, where in places.items():
        if len(where) > 1: bad(' and '.join(where), f'both say "{part}"')


# ---- does everybody who speaks live on the island by then?

home_level = {}
for building, some in unlocks.items():
    for friend in BUILDINGS[building]['LinkSceneUnit'].split(';') if building in BUILDINGS else ():
        home_level[friend] = min([home_level.get(friend, 99)] + [num(row['UnlockLevel']) for row in some])


def met_by(task, before=()):
    """Friends whose house a task, or one that leads to it, has to do with."""
    what = (asked(TASK[task]) + [''])[0]
    friends = {friend for building in [what] + makers.get(what, []) if building in BUILDINGS for friend in BUILDINGS[building]['LinkSceneUnit'].split(';')}
    return friends | {friend for other in TASK if task in next_tasks(other) and other not in before for friend in met_by(other, (task, *before))}


def check_speakers(where, actions, level, present):
    for first in keys_of('Dialogue', actions):
        for line in talk(first):
            speaker = LINE[line]['SceneUnitId']
            if speaker and speaker not in present and home_level.get(speaker, 99) >= level: bad(where, f'{speaker} speaks in {line} and may not be there yet')


def who_speaks_is_there():
    first = set(setting('InitialAnimals').split(';'))
    check_speakers('GlobalSetting StartGameBehavior', setting('StartGameBehavior'), 0, first)
    for row in rows('Level'): check_speakers('Level ' + row['Level'], row['LevelUpBehavior'], num(row['Level']), first)
    for task, row in TASK.items():
        where, waiting, taps = 'TaskEvent ' + task, set(row['TaskNPCId'].split(';')), [line for line in row['TaskClickTalkList'].split(';') if line in LINE]
        if row['EventCompletionType'] == 'ClickUnit': taps = keys_of('Dialogue', row['CompletionBehavior'])            # the tap ends it
        if waiting != {''} and not taps: bad(where, f'{min(waiting)} is there for it and has nothing to say when tapped')
        if {LINE[line]['SceneUnitId'] for line in taps} - waiting: bad(where, 'whoever is tapped may say any of its lines: one friend only')
        check_speakers(where, row['StartBehavior'], begins.get(task, 1), first | waiting)
        check_speakers(where, row['CompletionBehavior'], begins.get(task, 1), first | waiting | met_by(task))
