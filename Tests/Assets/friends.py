"""Friends: their rows in all tables, and the stories that they tell who knows them well."""
from game.tables import animal_setting, bad, has, num, rows


def each_has_its_rows():
    for friend in rows('SceneUnit'):
        if friend['IsNPC'] == '1' or friend['NotManual'] == '1': continue
        for table in ('AnimalInfo', 'AnimalStarLevelUp', 'AnimalAdvancedLevelUp', 'npc', 'SceneUnitAI'):
            if not has(table, friend['SceneUnitId']): bad(table, 'no row for ' + friend['SceneUnitId'])


def each_says_thanks():
    """Also he who loves no gift more than others."""
    for page in rows('AnimalArchive'):
        if not page['OtherItemMessage']: bad('AnimalArchive ' + page['UnitIndex'], 'no thanks for a gift')


def the_default_one_stands_second():
    if len(rows('SceneUnit')) > 1 and rows('SceneUnit')[1]['SceneUnitId'] != 'XiaoHu': bad('SceneUnit', 'the second row is the default friend, XiaoHu')


def their_stories_can_be_reached():
    for story in rows('AnimalStory'):
        favour = [num(story[f'Story_Favorability_{part}']) for part in (1, 2, 3)]
        if favour != sorted(set(favour)) or favour[2] > num(animal_setting('FavorabilityLevelMaxNeedExp')):
            bad('AnimalStory ' + story['StoryId'], 'the favour for its stories must rise and be reachable')
