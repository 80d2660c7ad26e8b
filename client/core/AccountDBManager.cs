using System.Globalization;
using System.Reflection;

namespace Client;

/// What is stored of an account, field by field, each under a key of its own. Whole numbers, texts, floats and booleans.
public class AccountDBBase
{
    public void Read(string keyHead)
    {
        foreach (var field in GetType().GetFields()) ReadField(keyHead, field);
    }

    public void Write(string keyHead)
    {
        foreach (var field in GetType().GetFields()) WriteField(keyHead, field);
    }

    void ReadField(string keyHead, FieldInfo field)
    {
        string key = $"{keyHead}:{field.Name}";
        if (!Preferences.User.Has(key)) return;
        if (field.FieldType == typeof(int)) field.SetValue(this, Preferences.User.GetInt(key));
        else if (field.FieldType == typeof(float)) field.SetValue(this, Preferences.User.GetFloat(key));
        else if (field.FieldType == typeof(bool)) field.SetValue(this, Preferences.User.GetInt(key) != 0);
        else if (field.FieldType == typeof(string))
        {
            string stored = Preferences.User.GetString(key);
            field.SetValue(this, field.IsDefined(typeof(SecretAttribute)) ? ProtectedText.Read(stored) : stored);
        }
        else Log.Error($"无法解析的类型:{field.Name}");
    }

    void WriteField(string keyHead, FieldInfo field)
    {
        string key = $"{keyHead}:{field.Name}";
        switch (field.GetValue(this))
        {
            case int number: Preferences.User.SetInt(key, number); break;
            case float number: Preferences.User.SetFloat(key, number); break;
            case bool flag: Preferences.User.SetInt(key, flag ? 1 : 0); break;
            case string text: Preferences.User.SetString(key, field.IsDefined(typeof(SecretAttribute)) ? ProtectedText.Protect(text) : text); break;
            default: Log.Error($"无法解析的类型:{field.Name}"); break;
        }
    }
}

/// Never stored in the clear.
[AttributeUsage(AttributeTargets.Field)]
sealed class SecretAttribute : Attribute;

public sealed class AccountDBLogin : AccountDBBase
{
    public string accountName = "";
    [Secret] public string accountPwd = "";
    public string pppyOrderList = "";
    public bool isBeginnerGuided;
    /// Unix seconds at which the account was last chosen.
    public string timeStamp = "0";
}

public sealed class AccountDB
{
    public AccountDBLogin login = new();

    string stored = "";

    /// Since it was read or written.
    internal bool IsChanged => State() != stored;

    string State()
    {
        var values = new List<object?>();
        EachMember((member, _) => values.AddRange(member.GetType().GetFields().Select(field => field.GetValue(member))));
        return string.Join('\0', values);
    }

    public void Read()
    {
        EachMember((member, keyHead) => member.Read(keyHead));
        string password = Preferences.User.GetString(PasswordKey(login.accountName));
        stored = password == "" || ProtectedText.IsProtected(password) ? State() : "";          // one in the clear is to be written anew
    }

    internal static string PasswordKey(string accountName) => $"{accountName}-{nameof(login)}:{nameof(AccountDBLogin.accountPwd)}";

    public void Write()
    {
        EachMember((member, keyHead) => member.Write(keyHead));
        stored = State();
    }

    void EachMember(Action<AccountDBBase, string> act)
    {
        string accountName = login.accountName;
        if (accountName == "") return;
        foreach (var field in typeof(AccountDB).GetFields())
            if (field.GetValue(this) is AccountDBBase member) act(member, $"{accountName}-{field.Name}");
    }
}

/// Remembers the accounts that have logged in on this device, for the login scripts.
public sealed class AccountDBManager : GlobalSingletonObject<AccountDBManager>
{
    const string AccountNameList = "QUMOAccountNameList", SelectedAccountName = "QUMOSelectedAccountName";

    /// Stands first in the list of accounts.
    const string PassAccount = "皮博通行证";

    readonly OrderedDictionary<string, AccountDB> mAccountDBList = [];
    readonly HashSet<string> deleted = [];

    /// A record of its own, until a successful login puts it into the list.
    public AccountDB? curAccountDB { get; private set; }

    public override void Init()
    {
        SetCurAccount("");
        if (!Preferences.User.Has(AccountNameList)) return;
        ReadList();
        if (Preferences.User.Has(SelectedAccountName)) SetCurAccount(Preferences.User.GetString(SelectedAccountName));
    }

    /// Those that are not known yet: another client may have added some.
    void ReadList()
    {
        Preferences.User.Refresh();
        foreach (string name in Preferences.User.GetString(AccountNameList).Split(['|', ';', '='], StringSplitOptions.RemoveEmptyEntries))
        {
            if (mAccountDBList.ContainsKey(name) || deleted.Contains(name)) continue;
            var account = new AccountDB { login = { accountName = name } };
            account.Read();
            mAccountDBList[name] = account;
        }
    }

    public void SetCurAccount(string name)
    {
        curAccountDB = new AccountDB { login = { accountName = name, timeStamp = Now() } };
        if (GetAccountDB(name) is not { login: var known }) return;
        curAccountDB.login.accountPwd = known.accountPwd;
        curAccountDB.login.pppyOrderList = known.pppyOrderList;
        curAccountDB.login.isBeginnerGuided = known.isBeginnerGuided;
    }

    public void RecoverCurAccount()
    {
        SetCurAccount("");
        if (Preferences.User.Has(SelectedAccountName)) SetCurAccount(Preferences.User.GetString(SelectedAccountName));
    }

    public void DirectRecordTempInfoToCurAccount(string accountName, string password) =>
        curAccountDB = new AccountDB { login = { accountName = accountName, accountPwd = password, timeStamp = Now() } };

    public void OnLoginSuccess()
    {
        if (curAccountDB is { login.accountName: { Length: > 0 } name })
        {
            mAccountDBList[name] = curAccountDB;
            deleted.Remove(name);
        }
        Save();
    }

    public void OnEnterBeginnerGuideLevel()
    {
        if (curAccountDB is not null) curAccountDB.login.isBeginnerGuided = true;
        Save();
    }

    /// The password goes at once; the other fields are harmless and stay.
    public void DeleteAccount(string accountName)
    {
        deleted.Add(accountName);
        mAccountDBList.Remove(accountName);
        Preferences.User.Delete(AccountDB.PasswordKey(accountName));
    }

    public AccountDB? GetAccountDB(string accountName) => mAccountDBList.GetValueOrDefault(accountName);

    /// The pass account first, then the last used.
    public List<string> GetAccountList() =>
        [.. from account in mAccountDBList
            orderby account.Key != PassAccount, TimeOf(account.Value) descending
            select account.Key];

    public string GetPppyOrderListFromCurAccount() => curAccountDB?.login.pppyOrderList ?? "";

    public void SavePppyOrderListToCurAccount(string pppyOrderList)
    {
        if (curAccountDB is null) return;
        curAccountDB.login.pppyOrderList = pppyOrderList;
        curAccountDB.Write();
    }

    /// A name that holds one of the list's own separators can't be told apart later and is not remembered. What nobody has changed
    /// here stays as it is stored: another client may have changed it there.
    public void Save()
    {
        ReadList();
        var remembered = mAccountDBList.Where(static account => account.Key.AsSpan().IndexOfAny("|;=") < 0).ToArray();
        Preferences.User.SetString(AccountNameList, string.Concat(remembered.Select(static account => account.Key + ";")));
        if (curAccountDB is not null) Preferences.User.SetString(SelectedAccountName, curAccountDB.login.accountName);
        foreach (var (_, account) in remembered)
            if (account.IsChanged) account.Write();
    }

    public override void UnregisterInstance()
    {
        Save();
        base.UnregisterInstance();
    }

    static string Now() => new DateTimeOffset(Time.UtcNow).ToUnixTimeSeconds().ToString(CultureInfo.InvariantCulture);
    static long TimeOf(AccountDB account) => long.TryParse(account.login.timeStamp, NumberStyles.Integer, CultureInfo.InvariantCulture, out long time) ? time : 0;
}
