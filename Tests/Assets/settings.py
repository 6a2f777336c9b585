"""Settings that stand in files of their own, as colours."""
import os
import re

from game.tables import ASSETS, bad, refer, xml

COLOURS = {
    'UIColorSettings': '''Confirm Cancel Jump Receive Delete Upgrade MaxLevel Warning GeneralGreenText GeneralGreenShadowText GeneralRedText GeneralRedShadowText
                          NPCDialogueName GeneralBrownText''',
    'UIRarityColorSettings': 'R SR SSR UR NPC',
}
OTHERS = ['RectSetByTypeConfig', 'HomeConfig', 'GroundChunkConfig', 'ScriptableObjects/AnimalSportSceneSO', 'ScriptableObjects/AnimalSportQTESO']


def each_is_complete():
    for name in [*COLOURS, *OTHERS]:
        if not os.path.exists(os.path.join(ASSETS, 'Config', name + '.asset')):
            bad(name, 'is missing')
            continue
        root = xml(f'Config/{name}.asset')
        if root.tag != os.path.basename(name): bad(name, 'its root must be ' + os.path.basename(name))
        roles = [part.get('type') for part in root.iter() if part.get('color')]
        if name in COLOURS and sorted(roles) != sorted(COLOURS[name].split()): bad(name, 'wants one colour each for ' + ' '.join(COLOURS[name].split()))
        for part in root.iter():
            if part.get('color') and not re.match(r'^#([0-9A-Fa-f]{6}|[0-9A-Fa-f]{8})$', part.get('color')): bad(name, f'"{part.get("color")}" is no colour')
            if part.tag == 'GroundChunkLayerConfig': refer(name, 'BuildingObject_Tag', part.get('buildingTagId'))
            decorations = [one.get('name') for one in part.iter('DecorateData')] if part.tag == 'DecorateListData' else []
            if len(set(decorations)) < len(decorations): bad(name, 'two decorations of one name')
