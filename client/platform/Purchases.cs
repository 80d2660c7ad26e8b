using System.Reflection;
using System.Text.RegularExpressions;

namespace Client;

/// Names the request record of a purchase module.
[AttributeUsage(AttributeTargets.Class)]
public sealed class PppyRequestData(Type type) : Attribute
{
    public Type pppyRequestDataType => type;
}

/// What an order tells the server; the attributes are the names in its address.
public class PppyRequestBase
{
    public string userId = "", userToken = "", mac = "";
    [CustomFieldName("pid")] public int agentId;
    [CustomFieldName("versionNum")] public string version = "";
    public int pppyAmount;
    public string pppyType = "";
    public int itemId;
    [CustomFieldName("szImsi")] public string imsi = "";
    [CustomFieldName("szCpParams")] public string extraInfo = "";
    [CustomFieldName("szThirdOrderId")] public string thirdOrderId = "";
}

/// Orders from the web server and hands the order to the pay channel of the build. Who buys hears of each purchase once, by
/// one of his two callbacks.
public abstract class PppyBase
{
    protected const string NoOrder = "获取订单失败";
    /// Seconds for each of the tries to get an order.
    const int Patience = 10;

    /// Who asked for an order. However often its outcome is told, he hears of it once.
    protected sealed class Purchase(Action<int>? onStarted, Action<string>? onFailed)
    {
        public bool IsOver { get; private set; }

        public void Start(int result)
        {
            if (End()) onStarted?.Invoke(result);
        }

        public void Fail(string why)
        {
            if (End()) onFailed?.Invoke(why);
        }

        bool End() => !IsOver && (IsOver = true);
    }

    public PppyRequestBase? mPppyRequest;
    public string requestUrl = "", centerOrderNo = "";
    Action<string>? onPppyFailCallback;
    Action<int>? onPppyStartOrderCallback;

    /// The one that the pay channel was last asked for; its answers name none.
    Purchase? atChannel;

    /// 0 the payment service, else the wallet service.
    public int pppyWay { get; set; }

    public void Init(int agentId, string requestUrl)
    {
        this.requestUrl = requestUrl;
        mPppyRequest = GetType().GetCustomAttribute<PppyRequestData>() is { } data ? Activator.CreateInstance(data.pppyRequestDataType) as PppyRequestBase : null;
        if (mPppyRequest is null) Log.Info("empty requestInfo......");
        else mPppyRequest.agentId = agentId;
    }

    public void SetUserInfo(string userId, string userToken)
    {
        if (mPppyRequest is not null) (mPppyRequest.userId, mPppyRequest.userToken) = (userId, userToken);
    }

    public void SetPppyFailCallBack(Action<string>? cb)
    {
        onPppyFailCallback = cb;
        ForgetWhatIsOver();
    }

    public void SetPppyStartOrderCallBack(Action<int>? cb)
    {
        onPppyStartOrderCallback = cb;
        ForgetWhatIsOver();
    }

    void ForgetWhatIsOver()
    {
        if (atChannel is { IsOver: true }) atChannel = null;
    }

    public void Pppy(int pppyAmount, int itemId)
    {
        if (mPppyRequest is null) return;
        (mPppyRequest.pppyAmount, mPppyRequest.itemId) = (pppyAmount, itemId);
        if (onPppyStartOrderCallback is null) Log.Error("onPppyStartOrderCallback Null");
        GetOrder();
    }

    /// Until the channel has an order, what it says belongs to an earlier one.
    static Purchase Nobody()
    {
        var nobody = new Purchase(null, null);
        nobody.Start(0);
        return nobody;
    }

    protected Purchase Begin() => new(onPppyStartOrderCallback, onPppyFailCallback);
    protected Purchase AtChannel => atChannel ??= Begin();

    /// 0: the order was taken; 1: it failed.
    public void DoPppyStartOrderResultAction(int result) => AtChannel.Start(result);
    public void DoPppyFailAction(string failMsg) => AtChannel.Fail(failMsg);

    public abstract void SetRequestData();
    public virtual string GetOrderNoToCheck() => centerOrderNo;
    public virtual string GenerateUrlFormRequestData() => UrlUtil.GetRequestString(requestUrl, mPppyRequest!);
    public virtual bool SendOrderInfoToSdk(string orderInfo) => false;
    public virtual void ChangePppyWay(int iPppyWay) => pppyWay = iPppyWay;
    public virtual void HandleRePppy() { }
    public virtual void OnReceivedFromIOS(string msg) { }

    public void SetDefaultParameter()
    {
        var request = mPppyRequest!;
        request.mac = request.imsi = CenterServerManage.mac;
        request.version = CenterServerManage.handleMsgVersion;
        request.extraInfo = $"{request.itemId}|{request.agentId}";
    }

    /// Each service knows this application by an identifier, a built-in text of the build.
    protected void ChooseService(string paymentType, string walletType)
    {
        bool isPayment = pppyWay == 0;
        mPppyRequest!.pppyType = isPayment ? paymentType : walletType;
        mPppyRequest.thirdOrderId = BuiltIn.Text(isPayment ? "paymentId" : "walletId")?.Trim() ?? "";
    }

    public virtual void GetOrder()
    {
        SetDefaultParameter();
        SetRequestData();
        string url = GenerateUrlFormRequestData(), shown = Masked(url);            // by the time it fails, the player may have another token
        var purchase = Begin();
        atChannel ??= Nobody();
        int itemId = mPppyRequest!.itemId;
        HttpUtil.Get(url, (code, reply) =>
        {
            if (code == 0 && reply.StartsWith("ok_", StringComparison.Ordinal)) HandOver(purchase, reply, itemId);
            else if (code == 0) Refuse(purchase, reply);
            else
            {
                Log.Error($"GetOrderFailed => {shown}");
                purchase.Fail(NoOrder);
            }
        }, Patience, showWait: true);                       // an impatient buyer gets one order, not several
    }

    void HandOver(Purchase purchase, string order, int itemId)
    {
        var (earlier, itsOrder) = (atChannel, centerOrderNo);
        atChannel = purchase;
        if (TakeOrder(order, itemId))
        {
            Log.Info($"GetOrderSuccess:{centerOrderNo}");
            LeaveToService(earlier, itsOrder);
            return;
        }
        (atChannel, centerOrderNo) = (earlier, itsOrder);           // its answer may still come
        OnNoOrder(purchase);
    }

    /// From now on the channel's answers may mean either order. So who waits for the earlier one goes by what the service says of it.
    void LeaveToService(Purchase? earlier, string itsOrder)
    {
        string now = centerOrderNo;
        centerOrderNo = itsOrder;
        earlier?.Start(0);
        centerOrderNo = now;
    }

    /// Hands the server's reply to the pay channel. False when it can't be used.
    protected abstract bool TakeOrder(string order, int itemId);

    /// There is no order to pay for.
    protected virtual void OnNoOrder(Purchase purchase) => purchase.Fail(NoOrder);

    void Refuse(Purchase purchase, string reply)
    {
        const string Window = "UICommonAlertWindow";
        Log.Error(Masked(Regex.Replace(reply, @"\?\S+", "?***")));         // an address in it may hold a key
        if (Find() is null) LuaGlobalFunc.ShowWindowInstant(Window);
        Find()?.CallFunc<object>("ShowTip", 0, "提示", reply, "确认");
        OnNoOrder(purchase);

        static UIBasePanel? Find() => UIManager.Get()?.FindWindow(Window);
    }

    /// Addresses, and what servers make of them, may hold what the player is known by. It doesn't belong in a log.
    protected string Masked(string text)
    {
        string token = mPppyRequest!.userToken;
        return token == "" ? text : text.Replace(Uri.EscapeDataString(token), "***", StringComparison.Ordinal).Replace(token, "***", StringComparison.Ordinal);
    }
}

/// For builds without a channel SDK: an order number and nothing else, and in a release build not even that.
[PppyRequestData(typeof(DefaultInfullRequest))]
public sealed class DefaultPppy : PppyBase
{
    public sealed class DefaultInfullRequest : PppyRequestBase
    {
        public int bxflag;
    }

    public override void SetRequestData() => ChooseService("63", "39");

    public override void GetOrder()
    {
        if (AppSetting.clientSetting is { isRelease: false }) base.GetOrder();
        else Begin().Start(1);
    }

    protected override bool TakeOrder(string order, int itemId) => SendOrderInfoToSdk(order);
    protected override void OnNoOrder(Purchase purchase) => purchase.Start(1);

    public override bool SendOrderInfoToSdk(string orderInfo)
    {
        string[] fields = orderInfo.Split('_');
        bool usable = orderInfo.StartsWith("ok", StringComparison.Ordinal) && fields.Length > 3;
        if (usable) centerOrderNo = fields[1];
        DoPppyStartOrderResultAction(usable ? 0 : 1);
        return usable;
    }
}

/// What scripts need to show a QR code to pay by.
public sealed record QRCodePppyInfo(int itemID, int pppyWay, string orderId, string QRstr, Action<string>? pppyFailCallback, Action<int>? pppyStartCheckOrderCallback);

/// The desktop edition: the player pays with the phone, by a QR code that the scripts show.
[PppyRequestData(typeof(PCInfullRequest))]
public sealed class PCPppy : PppyBase
{
    const string WayKey = "pppyway";

    public sealed class PCInfullRequest : PppyRequestBase;

    public override void SetRequestData()
    {
        int stored = PlayerPrefsUtil.GetInt(WayKey, -1);
        pppyWay = Math.Max(stored, 0);
        ChooseService("64", "80012");
    }

    public override string GenerateUrlFormRequestData()
    {
        var request = mPppyRequest!;
        string url = $"{requestUrl}?userId={request.userId}&userToken={Uri.EscapeDataString(request.userToken)}&mac={Uri.EscapeDataString(request.mac)}"
            + $"&pid={request.agentId}&versionNum={Uri.EscapeDataString(request.version)}&infullAmount={request.pppyAmount}&infullType={request.pppyType}"
            + $"&szImsi={Uri.EscapeDataString(request.mac)}&szProductInfo=&szCpParams={Uri.EscapeDataString(request.extraInfo)}&szSource="
            + $"&szThirdOrderId={Uri.EscapeDataString(request.thirdOrderId)}&gameId=259";
        Log.Info($"pppy url: {Masked(url)}");
        return url;
    }

    protected override bool TakeOrder(string order, int itemId) => SendPppyOrderInfo(order, itemId);

    /// "ok", the order, the text for the QR code, which may hold "_" itself, and a last field that nobody uses. Who has the text
    /// can pay by it: the log gets the order's number alone.
    public bool SendPppyOrderInfo(string orderInfo, int itemId)
    {
        string[] fields = orderInfo.Split('_');
        if (!orderInfo.StartsWith("ok", StringComparison.Ordinal) || fields.Length <= 3)
        {
            ZERER_LuaUIAlertPanel.GetInstance().ShowMessage($"订单无效 orderInfo = {orderInfo}", 10);
            return false;
        }
        centerOrderNo = fields[1];
        Log.Info($"OnPppyOrder orderInfo:{centerOrderNo}");
        LuaGlobalFunc.ShowQRCodePppyInfo(new QRCodePppyInfo(itemId, pppyWay, centerOrderNo, string.Join('_', fields[2..^1]), AtChannel.Fail, AtChannel.Start));
        return true;
    }

    public override void ChangePppyWay(int iPppyWay)
    {
        if (pppyWay == -1 || pppyWay == iPppyWay) return;
        pppyWay = iPppyWay;
        PlayerPrefsUtil.SetInt(WayKey, iPppyWay);
        Preferences.User.Flush();
        GetOrder();
    }
}
