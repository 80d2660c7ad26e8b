/*
 * Plays sounds when an event fires: a given clip at the unit's place, a monster's sound from its
 * row or under a composed name, or a step chosen by the ground. The step's name is read when
 * events are collected, the others when they fire. Without a SoundManager nothing is heard.
 */
namespace Client;

// What is heard at a moment of a unit's animations.

public sealed class ModelEventPlaySound : ModelEventTimeLine
{
    public float volume2 = 1;
    public string clip = "";
    public bool conditionRunning, isBGM, isSyncLoad;

    public override void OnTrigger(AnimatorState? state)
    {
        if (clip == "" || actor is not { } unit || SoundManager.Get() is not { } sounds) return;
        // Two separate refusals, as && binds before ||: a running sound while the unit does not
        // run, which includes having no controller, or an onlySelf sound of somebody else's unit.
        if (conditionRunning && model!.controller?.IsRunning() != true || onlySelf && !unit.IsSelf()) return;
        if (isSyncLoad) sounds.PlayAudioItem(clip, volume2, unit.GetBodyPos(), isBGM);
        else sounds.PlayAudioItemAsync(clip, volume2, unit.GetBodyPos(), isBGM);
    }
}

/// The monster's own sounds: those of its row, or those named after its kind.
public sealed class ModelEventMonsterPlaySound : ModelEventTimeLine
{
    public enum EPlayType { Null, Appear, Exit, Attack, Hurt, Dead }

    public EPlayType playType;

    public override void OnTrigger(AnimatorState? state)
    {
        if (actor is not ZERER_BaseMonster monster || SoundManager.Get() is not { } sounds) return;
        var row = monster.monsterSoundInfo;
        var (given, kind) = playType switch
        {
            EPlayType.Appear => (row?.appear, "appear"),
            EPlayType.Exit => (row?.exit, "exit"),
            EPlayType.Attack => (row?.attack0, "attack"),
            EPlayType.Hurt => (row?.hurt, "hurt"),
            EPlayType.Dead => (row?.dead, "dead"),
            _ => ("", ""),
        };
        // A missing row, a missing entry or "0" leads to the composed name: hurt for a type
        // written as 12 gives sound_monster_hurt_12.
        string sound = given is null or "0" ? $"sound_monster_{kind}_{monster.monsterInfo.baseMonsterType}" : given;
        // Only a death has a common sound to fall back on, used when its own was not played.
        if (!sounds.PlayAudioItem(sound) && playType == EPlayType.Dead) sounds.PlayAudioItem("sound_monster_dead_normal");
    }
}

/// Steps on what the ground of this map is made of.
public sealed class ModelEventStepSound : ModelEventTimeLine
{
    string mAudio = "";

    /// <summary>
    /// Without a scene node the name stays empty and the steps are silent. The ground is not asked
    /// again until Init runs anew.
    /// </summary>
    public override void Init() => mAudio = SceneNode.Get()?.stepSound.ToString() ?? "";

    public override void OnTrigger(AnimatorState? state)
    {
        if (mAudio != "" && model?.controller?.IsRunning() == true && SoundManager.Get() is { } sounds) Tasks.Watch(sounds.PlayAudioItemAsync(mAudio, false));
    }
}
