namespace Client;

/// For scripts, whose lists of texts a dropdown doesn't take.
public static class UGUIDropDownHelper
{
    public static void AddOptionsStringList(Dropdown dropdown, List<string> options) => dropdown.AddOptions(options);
}
