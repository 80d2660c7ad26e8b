namespace Tests;

/// Plays as somebody who looks: he chooses his prey, bets high on what is worth it, keeps his arrow skill for schools and steps out of
/// red circles. He goes by what is on the screen.
sealed class Looker(int low, int high)
{
    const double Startled = 15;
    const float Sees = 18, Steps = 3;
    /// What marks the ground, and its radius.
    static readonly Dictionary<string, float> circles = new() { ["strike_area"] = 2.7f, ["boss_spot"] = 4.15f };

    readonly Dictionary<ZERER_BaseMonster, double> came = new(ReferenceEqualityComparer.Instance);
    ZERER_BaseMonster? prey;

    static ZERER_BaseCharacter? Self => GamePlayerManager.Get()?.GetSelfCharacter();
    static List<ZERER_BaseMonster> Monsters => GameMonsterManager.Need().m_lisMonsters;
    static float Far(Vector3 a, Vector3 b) => Vector2.Distance(new(a.X, a.Z), new(b.X, b.Z));

    public void Look()
    {
        foreach (var monster in Monsters) came.TryAdd(monster, Time.Game);
        if (Self is not { isDead: false } me || ShowStage.Get()?.HasPicture == true) return;
        if (StepAside(me)) return;

        var best = Monsters.Where(monster => monster.IsCanBeAttack() && (monster.IsBoss() || Far(monster.GetBodyPos(), me.GetBodyPos()) < Sees))
            .OrderByDescending(Rank).ThenByDescending(monster => monster == prey).ThenBy(monster => Far(monster.GetBodyPos(), me.GetBodyPos())).FirstOrDefault();
        if (best is null) return;
        int rank = Rank(best), bet = rank >= 4 ? high : low;
        var node = GDUtil.myPlayerNode!;
        if (node.GetMyBet() != bet) node.ChangeBetReq((uint)bet);
        if (best != me.attackTarget) me.AttackMonster(best);
        prey = best;
        if (Monsters.Count(monster => monster != best && Far(monster.GetBodyPos(), best.GetBodyPos()) < 3) >= 3) RealGame.Ask("Windows.Get(UIBattleSkillWindow):OnPierce()");
    }

    /// What he has begun he ends.
    int Rank(ZERER_BaseMonster monster) => monster.monsterInfo switch
    {
        { isBombMonster: 1 } => Monsters.Count(other => other != monster && other.monsterInfo.monsterGrade <= 2 && Far(other.GetBodyPos(), monster.GetBodyPos()) < 9) >= 7 ? 5 : 0,
        _ when monster.IsBoss() => 4,
        { monsterGrade: >= 3 } => Time.Game - came[monster] < Startled ? 6 : monster == prey ? 3 : 1,
        _ => monster.m_iGroupId > 0 ? 2 : 1,
    };

    static bool StepAside(ZERER_BaseCharacter me)
    {
        foreach (var circle in World.Current.FindComponents<MeshRenderer>())
        {
            if (!circle.gameObject.ActiveInHierarchy || !circles.TryGetValue(circle.mesh.Live?.Name ?? "", out float wide)) continue;
            var place = circle.transform.Position;
            float radius = wide * Vector3.Distance(place, circle.transform.TransformPoint(Vector3.UnitX));
            if (Far(place, me.GetBodyPos()) > radius) continue;
            var way = (me.GetBodyPos() - place) with { Y = 0 };
            way = way.Length() < .1f ? Vector3.UnitX : Vector3.Normalize(way);
            me.Move(place + way * (radius + Steps));
            return true;
        }
        return false;
    }
}
