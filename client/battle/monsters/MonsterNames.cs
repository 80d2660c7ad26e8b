namespace Client;

/// The keys of one type's assets and sounds, made once: every hit asks for some.
public sealed class MonsterNames
{
    static readonly Dictionary<int, MonsterNames> byType = [];

    public readonly string Body, HitEffect, Hurt, Dead, Appear, Exit, Attack, AttackNet, Show;

    MonsterNames(int type)
    {
        Body = $"monster_{type}_prefab";
        HitEffect = $"eff_monster_{type}_hit";
        Hurt = $"sound_monster_hurt_{type}";
        Dead = $"sound_monster_dead_{type}";
        Appear = $"sound_monster_appear_{type}";
        Exit = $"sound_monster_exit_{type}";
        Attack = $"sound_monster_attack_{type}";
        AttackNet = $"sound_monster_attack_{type}_net";
        Show = $"sound_monster_show_{type}_";
    }

    public static MonsterNames Of(int type)
    {
        if (!byType.TryGetValue(type, out var names)) byType[type] = names = new(type);
        return names;
    }

    [ResetStatics]
    static void Reset() => byType.Clear();
}
