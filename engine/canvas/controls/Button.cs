namespace Engine;

public class Button : Selectable, IPointerClick
{
    public Signal onClick = new();

    public virtual void OnPointerClick(PointerData data)
    {
        if (data.button == 0 && IsInteractable()) onClick.Invoke();
    }
}
