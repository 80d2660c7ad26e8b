namespace Client;

/// Fills a square with meshes that slide and blink, for test scenes: how many can a machine draw?
public sealed class ArrayDrawer : Component
{
    public int _columns = 10;
    public float _interval = 1, _cellSize = 0.1f;
    public Color _color1 = new(0, 1, 0), _color2 = new(1, 0, 0);
    public float _slideSpeed = 1, _blinkSpeed = 1;
    public Mesh _mesh;
    public Material _material;

    readonly PropertyBlock values = new();

    public override void OnFrame()
    {
        float slide = MathF.Sin(_slideSpeed * (float)Time.Game), blink = (MathF.Cos(_blinkSpeed * (float)Time.Game) + 1) / 2;
        var origin = transform.Position + new Vector3(slide - _columns / 2f, -_columns / 2f, 0) * _interval;
        var shape = Matrix4x4.CreateScale(_cellSize) * Matrix4x4.CreateFromQuaternion(transform.Rotation);
        for (var x = 0; x <= _columns; x++)
            for (var y = 0; y <= _columns; y++)
            {
                values.SetColor("_EmissionColor", _color1 * (blink * x / _columns) + _color2 * (blink * y / _columns));
                World.Current.Part<Drawing>().DrawMesh(_mesh, shape * Matrix4x4.CreateTranslation(origin + new Vector3(x, y, 0) * _interval), _material, values, gameObject.Layer);
            }
    }
}

/// Lets a test scene start the way a host application does.
public sealed class CombineTest : Component
{
    public void OnStart()
    {
        LorqRpgConnect.ROOM_TYPE = 65;
        LorqRpgConnect.Prepare();
    }
}

/// Beside the model viewer: every unit and weapon of the packages, one after the other, and each animation by its key.
public sealed class ActorShow : Component
{
    sealed class Exhibit(string body) : Actor
    {
        public override string GetAssetKey() => body;
    }

    static readonly (Key Key, string Name, Action<Actor> Show)[] moves =
    [
        (Key.D1, "appear", u => u.SetAnimatorAppear()),
        (Key.D2, "walk, stand", u => u.SetAnimatorRunInPlace(u.GetActorModel()?.controller?.IsRunning() != true)),
        (Key.D3, "hurt", u => { u.RePlayHurt(); u.GetActorModel()?.DelayCall(() => u.SetAnimatorHurt(false), .13); }),
        (Key.D4, "weak, well", u => u.SetAnimatorWeak(u.GetActorModel()?.animator.Live?.GetBool("Weak") != true)),
        (Key.D5, "special idle", u => { u.ChangeAnimatorSpecialIdle(true); u.GetActorModel()?.DelayCall(() => u.ChangeAnimatorSpecialIdle(false), .2); }),
        (Key.D6, "jump", u => { u.ChangeAnimatorJump(true); u.GetActorModel()?.DelayCall(() => u.ChangeAnimatorJump(false), .5); }),
        (Key.D7, "leave", u => u.SetAnimatorExit(true)),
        (Key.D8, "die, revive", u => { if (u.IsAnimatorCurrentName("Dead")) u.OnRevive(); else u.OnDied(); }),
        .. Enumerable.Range(0, 6).Select(i => (Key.F1 + i, $"skill {i}", (Action<Actor>)(u =>
        {
            u.SetAnimatorCurSkillType((EActorSkill)i, false);
            u.GetActorModel()?.DelayCall(() => u.SetAnimatorCurSkillType(EActorSkill.Null, false), .2);
        }))),
    ];

    List<string> exhibits = [];
    GameObject? weapon;
    Exhibit? unit;
    int at = -1;

    /// Bodies whose model is there, and weapons.
    internal List<string> Exhibits => exhibits;
    public string Shown => at < 0 ? "" : exhibits[at];
    public Actor? Unit => unit ?? (Actor?)ActorEditor.Get()?.monster;

    public override void OnFirstFrame()
    {
        if (GlobalObject.Get()?.mBundleAssets?.mAssetsDic is not { } assets) return;
        exhibits =
        [
            .. from key in assets.Keys
               where key.StartsWith("weapon_", StringComparison.Ordinal) && key.EndsWith("_prefab", StringComparison.Ordinal) || assets.ContainsKey("actor_" + key)
               orderby key
               select key,
        ];
        // The one that was seen last stands there already.
        at = exhibits.IndexOf($"monster_{ActorEditor.Get()?.monster?.m_iType}_prefab");
        if (at < 0) Show(0);
    }

    public override void OnFrame()
    {
        var input = World.Current.Input;
        if (input.Pressed(Key.Right)) Show(at + 1);
        if (input.Pressed(Key.Left)) Show(at - 1);
        if (Unit is not { } shown) return;
        foreach (var (key, _, show) in moves)
            if (input.Pressed(key)) show(shown);
    }

    /// Monsters with a row in the table are run by their own class; others only show themselves.
    public void Show(int number)
    {
        if (exhibits.Count == 0) return;
        at = (number + exhibits.Count) % exhibits.Count;
        unit?.ReleaseModel();
        ResLoader.Destroy(unit?.m_pBodyInfo);
        ResLoader.Destroy(weapon);
        (unit, weapon) = (null, null);
        ActorEditor.Get()?.Clear();
        if (Shown.StartsWith("weapon_", StringComparison.Ordinal))
        {
            weapon = ResLoader.LoadPrefabInstance(Shown);
            return;
        }
        if (Shown.Split('_') is ["monster", var type, "prefab"] && int.TryParse(type, out int id)) ActorEditor.Get()?.CreateActor(id);
        if (ActorEditor.Get()?.monster?.IsBodyNull() == false) return;
        unit = new Exhibit(Shown);
        if (!unit.InitBody(gameObject)) return;
        unit.InitMotion(true);
        unit.SetBodyActive(true);
        Tasks.Watch(unit.InitAnimatorController());
    }

    public override void OnGui()
    {
        string state = Unit?.GetAnimatorCurrentStateInfo(0).Name ?? "";
        Gui.Label(new Rect(20, 20, 900, 30), $"← {Shown} →   {state}", Color.White, 20);
        for (int i = 0; i < moves.Length; i++) Gui.Label(new Rect(20, 60 + i * 22, 300, 22), $"{moves[i].Key.ToString().TrimStart('D')}  {moves[i].Name}", Color.White, 15);
    }
}
