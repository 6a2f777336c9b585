"""Races: leagues, rival teams, the season's tasks, the weather on the track."""
from daily_tasks import check_comes_back
from game.tables import animal_setting, bad, by_key, num, rising, rows, setting

LEAGUES = ['Bronze', 'Silver', 'Gold', 'Platinum', 'Diamond']
GATES = [0] + [num(setting(league + 'UpgradeNeedIntegral')) for league in LEAGUES[:4]] + [1e9]


def leagues_rise():
    if GATES != sorted(GATES) or num(setting('FailSubIntegralValue')) > 0: bad('GlobalSetting', 'leagues must rise, and a lost race gives no points')


def each_league_has_rivals():
    teams = rows('ParticipateAnimal_AI')
    for league in LEAGUES:
        if sum(team['RankType'] == league for team in teams) < 4: bad('ParticipateAnimal_AI', 'fewer than four teams in ' + league)
    if len({team['Username'] for team in teams}) < len(teams): bad('ParticipateAnimal_AI', 'two teams have one name')


def rivals_fit_their_league():
    for team in rows('ParticipateAnimal_AI'):
        where, league = 'ParticipateAnimal_AI ' + team['UsernameID'], LEAGUES.index(team['RankType'])
        if not GATES[league] <= num(team['Integral']) < GATES[league + 1]: bad(where, f'{team["Integral"]} points are not in {team["RankType"]}')
        levels = [num(team[f'Level_{place}']) for place in range(1, 6)]
        if len({team[f'NpcUnit_{place}'] for place in range(1, 6)}) < 5 or min(levels) < 1 or max(levels) > num(animal_setting('AnimalMaxLevel')):
            bad(where, 'five different friends of possible levels')


def the_season_can_be_finished():
    check_comes_back('SportSeasonTaskEvent', rows('SportSeasonTaskEvent'))
    rising('SeasonStageRewards', 'SeasonTaskRewardReceivedCount', len(rows('SportSeasonTaskEvent')))


def weather_of_a_race_never_starts_by_itself():
    for race in rows('AnimalSportsItem'):
        if race['ClimateId'] and by_key('ClimateTriggerControl').get(race['ClimateId'], {}).get('Rate') != '0':
            bad('ClimateTriggerControl', f'the race {race["SportsItemEnum"]} needs a row {race["ClimateId"]} that never starts by itself')
