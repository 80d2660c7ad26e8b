/*
 * Works on whole branches of the scene: it fills a panel's fields by name, finds descendants, sets
 * layers and tags, and does a few camera and clip jobs. Both field binders end in BindFields,
 * which passes a bound graphic to RegisterGraphicEvent when it has an event system;
 * AutoBindingGraphics goes there directly and needs no fields. The lookups by name rest on the
 * recursive GetChild and give null when the name is not found. The class keeps no state of its
 * own, so results live in the objects that were changed.
 */
using System.Reflection;

namespace Client;

/// Finds, binds and changes whole trees of scene objects.
public static class TransUtil
{
    public const int LAYER_FLAG_UI = Layers.Ui, LAYER_FLAG_ROLE = Layers.Role, LAYER_FLAG_TOPUI = Layers.TopUi;

    // ---- fields of a panel, from the children of the same names

    /// Also lets the panel hear what pointers do to the graphics that it got.
    public static void AutoBindingFieldsAndGraphics(Component behavior, IUIEventSystem isystem) => BindFields(behavior, isystem);

    public static void AutoBindingFields(Component behavior) => BindFields(behavior, null);

    /// <summary>
    /// A child fits when its object's name equals the field's name and its type is exactly the
    /// field's type. A field `public Text title` takes the Text on an object named "title", but not
    /// a class derived from Text. With several fits the first in the component list wins.
    /// </summary>
    static void BindFields(Component behavior, IUIEventSystem? isystem)
    {
        var components = behavior.GetComponentsInChildren<Component>(includeInactive: true);
        // Reflection promises no order of fields, so sorting by token keeps the order the same
        // from run to run.
        foreach (var field in behavior.GetType().GetFields(BindingFlags.Public | BindingFlags.Instance).OrderBy(f => f.MetadataToken))
        {
            // IsSubclassOf is false for the type itself, so a field declared as plain Component is
            // passed over too.
            if (!field.FieldType.IsSubclassOf(typeof(Component))) continue;
            var match = components.Find(c => c.GetType() == field.FieldType && c.Name == field.Name);
            // A field without a fitting child keeps the value it had, and nothing is logged.
            // Renaming a child in the scene therefore unbinds it silently.
            if (match == null) continue;
            field.SetValue(behavior, match);
            if (EngineObject.Alive(isystem) && match is Graphic { raycastTarget: true }) RegisterGraphicEvent(match.gameObject, isystem);
        }
    }

    public static void AutoBindingGraphics(Component behavior, IUIEventSystem isystem)
    {
        foreach (var graphic in behavior.GetComponentsInChildren<Graphic>(includeInactive: true))
            if (graphic.raycastTarget) RegisterGraphicEvent(graphic.gameObject, isystem);
    }

    /// The last one to register hears the object.
    public static void RegisterGraphicEvent(GameObject go, IUIEventSystem isystem)
    {
        var listener = UIEventSystemListener.Get(go);
        // Assigning instead of adding means that binding a panel twice does not deliver its events
        // twice. All seven handlers are replaced together, so none of an earlier system stays
        // behind.
        listener.onClick = isystem.OnEventClick;
        listener.onPress = isystem.OnEventPress;
        listener.onHover = isystem.OnEventHover;
        listener.onBeginDrag = isystem.OnEventBeginDrag;
        listener.onEndDrag = isystem.OnEventEndDrag;
        listener.onDrag = isystem.OnEventDrag;
        listener.onScroll = isystem.OnEventScroll;
    }

    // ---- finding

    public static bool ContainsChild(Transform parent, Transform child) => ReferenceEquals(parent, child) || child.IsChildOf(parent);

    public static Transform? GetChild(GameObject go, string childName) => GetChild(go.transform, childName);

    /// A direct child, or one along a path, before any deeper one of that name.
    public static Transform? GetChild(Transform trans, string childName)
    {
        // Find is tried at each level before going deeper, then the children are searched one
        // branch at a time. If A holds B and C, and both hold an X, the X under B is returned,
        // even when the one under C is nearer the top of its branch.
        if (trans.Find(childName) is { } direct) return direct;
        foreach (var child in trans.Children)
            if (GetChild(child, childName) is { } found) return found;
        return null;
    }

    /// <summary>
    /// The component is looked for only on the first object of that name. If that one lacks it, the
    /// result is null, even when a later object of the same name has it.
    /// </summary>
    public static Component? GetComponent(GameObject go, string childName, Type t) => GetChild(go, childName)?.gameObject.GetComponent(t);
    public static Component? GetComponent(Transform trans, string childName, Type t) => GetChild(trans, childName)?.gameObject.GetComponent(t);
    public static Component? GetComponent(GameObject go, string childName, string type) => GetChild(go, childName)?.gameObject.GetComponent(type);
    public static Component? GetComponent(Transform trans, string childName, string type) => GetChild(trans, childName)?.gameObject.GetComponent(type);
    public static T? GetComponent<T>(GameObject go, string childName) where T : Component => GetChild(go, childName)?.gameObject.GetComponent<T>();
    public static T? GetComponent<T>(Transform trans, string childName) where T : Component => GetChild(trans, childName)?.gameObject.GetComponent<T>();

    // ---- for the object and all below it

    public static void SetLayer(Transform trans, string layer) => SetLayer(trans, Layers.Number(layer));
    public static void SetLayer(Transform trans, Transform layerTrans) => SetLayer(trans, layerTrans.gameObject.Layer);

    public static void SetLayer(Transform trans, int layer)
    {
        // Checked before the tree is touched, so a bad number leaves every layer as it was.
        if (layer is < 0 or > 31) throw new ArgumentOutOfRangeException(nameof(layer), layer, "there is no such layer");
        trans.gameObject.SetLayerOfTree(layer);
    }

    public static void SetTag(Transform trans, string tag)
    {
        trans.gameObject.Tag = tag;
        foreach (var child in trans.Children) SetTag(child, tag);
    }

    public static void ClearTrailRenderer(Transform trans)
    {
        foreach (var trail in trans.GetComponentsInChildren<TrailRenderer>(includeInactive: true)) trail.Clear();
    }

    // ---- small things

    public static Sprite Texture2DToSprite(Texture2D tex2d) => new(tex2d);

    public static Vector2 ScreenLeftBottomToLocal(Camera camera, Transform trans) => ScreenToLocal(camera, trans, Vector3.Zero);
    public static Vector2 ScreenRightTopToLocal(Camera camera, Transform trans) => ScreenToLocal(camera, trans, new Vector3(World.Current.Display.Width, World.Current.Display.Height, 0));

    /// <summary>
    /// Goes from the screen to the world and then into the space of `trans`, and drops the depth.
    /// </summary>
    static Vector2 ScreenToLocal(Camera camera, Transform trans, Vector3 corner)
    {
        var local = trans.InverseTransformPoint(camera.ScreenToWorld(corner));
        return new Vector2(local.X, local.Y);
    }

    /// Forward wants a positive speed, backward a negative one.
    public static void PlayAnimation(ClipPlayer ani, string strClipName, float fSpeed, bool bForward)
    {
        // A speed of 0 fails in both directions, as the clip would never move.
        if (bForward ? fSpeed <= 0 : fSpeed >= 0)
        {
            Log.Error("Play Animation Error! strClipName:" + strClipName);
            return;
        }
        if (ani[strClipName] is not { } clip) return;
        ani.Play(strClipName);
        clip.speed = fSpeed;
        // Playing backward has to start at the end: a clip of 2 seconds at speed -1 runs from 2
        // down to 0.
        clip.time = bForward ? 0 : clip.length;
    }

    /// Above the scene's camera, or above the lobby's interface; a positive layer is the place in the stack.
    public static void AddMainCameraStack(Camera camera, int layer)
    {
        var below = ZERER_GlobalData.IsLobby() ? UIManager.UI_CAMERA : Camera.Main;
        if (below == null) return;
        // Zero or less appends, so index 0 cannot be asked for; a layer of 2 makes the camera the
        // third entry.
        if (layer <= 0) below.Stack.Add(camera);
        else below.Stack.Insert(layer, camera);
    }
}
