namespace Engine;

/// What a pointer, the mouse or a finger, is doing. One lives as long as its pointer does.
public sealed class PointerData
{
    /// 0 is the mouse, fingers count from 1.
    public int pointerId;
    /// 0 left, 1 right, 2 middle.
    public int button;
    public Vector2 position, delta, pressPosition, scrollDelta;
    public bool dragging;

    /// What lies under the pointer; empty where nothing does.
    public RaycastResult current;

    /// The objects that have been told: entered, pressed, dragged.
    public GameObject? pointerEnter, pointerPress, pointerDrag;

    /// A press is still on its way to become a click.
    public bool eligibleForClick;

    internal readonly List<GameObject> entered = [];
    internal bool Moved;
}

/// One thing that a pointer hits, with all that the order among the hits needs.
public struct RaycastResult
{
    public GameObject? gameObject;
    public Raycaster? module;
    public float distance;
    public int index, depth, sortingLayer, sortingOrder, displayIndex;
    public Vector2 screenPosition;
    public Vector3 worldPosition, worldNormal;
}

// An event goes to the components of the nearest object, from the one that was hit upwards, that has a taker for it.
// Enter and exit go to every object on the way up.
public interface IPointerEnter { void OnPointerEnter(PointerData data); }
public interface IPointerExit { void OnPointerExit(PointerData data); }
public interface IPointerDown { void OnPointerDown(PointerData data); }
public interface IPointerUp { void OnPointerUp(PointerData data); }
public interface IPointerClick { void OnPointerClick(PointerData data); }
public interface IBeginDrag { void OnBeginDrag(PointerData data); }
public interface IDrag { void OnDrag(PointerData data); }
public interface IEndDrag { void OnEndDrag(PointerData data); }
public interface IDrop { void OnDrop(PointerData data); }
public interface IScroll { void OnScroll(PointerData data); }

/// Told when the object becomes the selected one, or no longer is.
public interface ISelectable
{
    void OnSelect();
    void OnDeselect();
}

/// Takes what is typed while its object is selected.
public interface ITyping { void OnType(in InputEvent e); }
