"""Shows: each has a tree that plays it, and evenings at the fire have their friends."""
from game.tables import bad, refer
from game.talks import LINE, SHOW, lives, trees
from game.words import check_actions

NODES = '''seq any all loop not wait on send call set log do ActionUnlockNewNPC RandomNextSequence ForceSequence ActionSetEveningPartyNPC BDEveningPartyDialogue BDShowRenameInput BDPlayTween
 BDInitSceneUnit BDInitWishlistSceneUnit BDPlayWishlistBeginsDialogue BDPlayWishlistEndsDialogue BDPlayWishlistWait BDAICheckToWishlistPoint BDAIPlayAnimationAction
 BDSceneUnitTalk BDStaticObjectTalk BDPlaytutorial LCBDActionStoryMode LCBDActionInteractWithBuilding'''.split()              # add what a tree needs


def trees_say_what_is_there():
    for tree in trees.values():
        for number, words in tree.nodes:
            where = f'Story/{tree.name}.tree line {number}'
            if words[0] not in NODES: bad(where, 'unknown node ' + words[0])
        for number, name, value in tree.fields():
            where = f'Story/{tree.name}.tree line {number}'
            if value.startswith('$') and value[1:] not in tree.variables: bad(where, 'no variable ' + value)
            if name == 'sceneUnitId' and value[0] != '$': refer(where, 'SceneUnit', value)


def what_trees_do_and_say_is_there():
    for tree in [*trees.values(), *lives]:
        for number, words in tree.nodes:
            if words[0] == 'do': check_actions(f'{tree.name}.tree line {number}', words[1])
        for number, name, value in tree.fields():
            if name == 'talkMessage': refer(f'{tree.name}.tree line {number}', 'Dialogue', value)


def story_mode_closes_again():
    for tree in trees.values():
        if tree.modes() not in ([], ['StoryMode#Open', 'StoryMode#Close']): bad(f'Story/{tree.name}.tree', 'opens story mode and must close it again, once')


def each_has_its_tree():
    for show, row in SHOW.items():
        tree = row['PrefabRes'] or show
        if not row['PerformanceGroup'] and tree not in trees: bad('ScenePerformance ' + show, f'no tree Story/{tree}.tree plays it')


def evenings_have_seats_for_all():
    for show in SHOW:
        if not show.startswith('EveningParty_'): continue
        where = 'ScenePerformance ' + show
        if show not in LINE: bad(where, 'an evening begins with the line of its name')
        if any(other != show and other.startswith(show) for other in SHOW): bad(where, 'another evening begins with this name, so its friends would come, too')
        friends = {LINE[line]['SceneUnitId'] for line in LINE if line.startswith(show)} - {'All'}
        if len(friends) > 6: bad(where, f'{len(friends)} friends, but the fire has 6 seats')
