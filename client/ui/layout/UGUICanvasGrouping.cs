/*
 * Regroups marked widgets once, on creation: those with the same sortingOrder move into one new
 * canvas below group_canvas, which sorts by that order. The component then destroys itself, so
 * items added later stay where they are.
 */
using System.Globalization;

namespace Client;

public static partial class Util
{
    /// Sorts marked widgets below it into canvases of their own, one for each order, and goes.
    public sealed class UGUICanvasGrouping : CanvasElement
    {
        public override void OnCreate()
        {
            // Inactive items are included, and all are gathered before the first one is moved.
            var items = GetComponentsInChildren<UGUICanvasGroupingItem>(true);
            var all = Add("group_canvas", rectTransform);
            foreach (var group in items.GroupBy(item => item.sortingOrder))
            {
                var canvas = Add("canvas" + group.Key.ToString(CultureInfo.InvariantCulture), all).gameObject.AddComponent<Canvas>();
                (canvas.overrideSorting, canvas.sortingOrder) = (true, group.Key);
                // Keeps the place in the world, so the new parent shifts nothing on screen.
                foreach (var item in group) item.transform.SetParent(canvas.transform, true);
            }
            Destroy(this);
        }

        static RectTransform Add(string name, RectTransform parent)
        {
            var rect = new RectTransform();
            _ = new GameObject(name, parent, rect) { Layer = Layers.Ui };
            return rect;
        }
    }

    public sealed class UGUICanvasGroupingItem : Component
    {
        public int sortingOrder;
    }
}
