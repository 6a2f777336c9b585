"""Nobody is told "done" before it is so."""
import pathlib
import re

from game.tables import bad

ROOT = pathlib.Path(__file__).resolve().parents[2]
TOLD = re.compile(r'(?:Show|Tell)\(.*"[^"]*(?:成功|收到|保存了|放进|发出|已发|领取了|已加)')
CALL = re.compile(r'^(?:[\w]+(?:->|\.|::))*(\w+)\(')


def success_is_told_after_it():
    """Behind such a sentence, in the same function, no task may still be on its way."""
    headers = [path.read_text() for folder in ('Game', 'Framework') for path in (ROOT / folder).rglob('*.h')]
    tasks = {name for text in headers for name in re.findall(r'\bTask<[^;()]*> (\w+)\(', text)} - {'Show', 'Tell'}
    for path in sorted((ROOT / 'Game').rglob('*.cpp')):
        if '.test.' in path.name: continue
        begun = []                                       # in this function, and nobody knows yet how they end
        for number, line in enumerate(path.read_text().splitlines(), 1):
            step = line.strip()
            if line[:1].strip() or step.startswith('} else'): begun = []
            call = CALL.match(step)
            if call and call[1] in tasks: begun.append((number, call[1] + ' is not awaited'))
            if re.search(r'co_await .*->Save\(\);', step): begun.append((number, 'Save does not say whether it has arrived, TrySave does'))
            if TOLD.search(step):
                for place, why in begun: bad(f'{path.relative_to(ROOT)}:{place}', f'{why}, and line {number} tells of success')
