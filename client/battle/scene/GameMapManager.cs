using System.Collections;

namespace Client;

/// Prepares the map once it is known which room this is. The map itself is the scene.
public sealed class GameMapManager : GameContainManager<GameMapManager>
{
    /// From where shows are seen.
    public Transform? m_performPosition;
    Routine? readAhead;

    /// For scripts.
    public GameObject? GoMap { get; set; }
    public GameObject m_mapContain { get; private set; } = null!;

    public override void RegisterInstance()
    {
        base.RegisterInstance();
        m_mapContain = new GameObject("mapContain", transform);
        SetWhoMeets();
    }

    /// Hunters' projectiles meet monsters, and nothing else of the battle meets anything.
    static void SetWhoMeets()
    {
        int[] battle = [.. from name in new[] { "GameGun", "GameFish", "GameBoss", "GameExtra", "GameScene" } select Layers.Number(name)];
        var contacts = World.Current.Part<Contacts>();
        for (int i = 0; i < battle.Length; i++)
            for (int j = i; j < battle.Length; j++) contacts.SetMeeting(battle[i], battle[j], i == 0 && j is > 0 and < 4);
    }

    /// The server may tell the room twice.
    public void InitScene()
    {
        m_performPosition = SceneNode.Get()?.performCameraPosition;
        AddCameraCtrl();
        PlayMapBgm();
        Shader.SetGlobal("_MainLightDir", new Vector4(.5f, -1, .5f, 0));
        readAhead ??= StartRoutine(ReadAhead());
    }

    /// What the room's monsters bring is read while the hunt begins, one thing after another. Read when it is first seen or
    /// heard, a boss would stop the picture.
    static IEnumerator ReadAhead()
    {
        if (ZERER_Config.Get() is not { } tables || SoundManager.Get() is not { } sounds) yield break;
        int room = ZERER_GlobalData.m_serverRoomType;
        foreach (int type in tables.roomInfo.GetMonsterList(room) ?? [])
        {
            if (tables.monsterInfo.FindMonsterInfo(type) is not { } row) continue;
            string[] templates = [$"monster_{type}_prefab", $"actor_monster_{type}_prefab", row.IsBossMonster() ? $"actor_perform_{type}_prefab" : $"eff_bomb_{type}_prefab"];
            foreach (string key in templates)
                if (ResLoader.ContainsKey(key)) yield return ResLoader.LoadAssetAsync<GameObject>(key);
            var names = MonsterNames.Of(row.baseMonsterType);
            foreach (string key in (string[])[names.Appear, names.Attack, names.Hurt, names.Dead]) yield return sounds.GetAudioClipAsync(key);
        }
        yield return sounds.GetAudioClipAsync($"sound_bgm_boss_{room}");
    }

    /// Once: later the main camera may be that of a show.
    public void AddCameraCtrl()
    {
        if (CameraCtrl.CheckInstance()) return;
        if (Camera.Main is { } camera) camera.gameObject.AddComponent<CameraCtrl>();
        else Log.Error("main camera not found");
    }

    public Transform? GetPerformPosition() => m_performPosition.Live;

    public void PlayMapBgm()
    {
        Tasks.Watch(Play());

        static async Task Play()
        {
            int room = (GDUtil.globalParams as ZERER_GameGlobalParam)?.m_iRoomType ?? 95;
            if (SoundManager.Get() is { } sound && !await sound.PlayAudioItemAsync($"sound_bgm_{room}", true)) await sound.PlayAudioItemAsync("sound_bgm_95", true);
        }
    }
}
