using System.Reflection;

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

/// The identifiers under which the two pay services know this application. Builds set them.
public sealed record PayIdentifiers(string Wallet, string PaymentService);

/// Orders from the web server and hands the order to the pay channel of the build. A purchase ends in one of the two callbacks.
public abstract class PppyBase
{
    protected PppyRequestBase? mPppyRequest;
    protected string requestUrl = "";
    protected string centerOrderNo = "";
    Action<string>? onPppyFailCallback;
    Action<int>? onPppyStartOrderCallback;

    /// 0 the payment service, else the wallet service.
    public int pppyWay { get; set; }

    protected Action<string>? FailCallback => onPppyFailCallback;
    protected Action<int>? StartOrderCallback => onPppyStartOrderCallback;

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

    public void SetPppyFailCallBack(Action<string>? cb) => onPppyFailCallback = cb;
    public void SetPppyStartOrderCallBack(Action<int>? cb) => onPppyStartOrderCallback = cb;

    public void Pppy(int pppyAmount, int itemId)
    {
        if (mPppyRequest is null) return;
        (mPppyRequest.pppyAmount, mPppyRequest.itemId) = (pppyAmount, itemId);
        if (onPppyStartOrderCallback is null) Log.Error("onPppyStartOrderCallback Null");
        GetOrder();
    }

    /// 0: the order was taken; 1: it failed.
    public void DoPppyStartOrderResultAction(int result) => onPppyStartOrderCallback?.Invoke(result);
    public void DoPppyFailAction(string failMsg) => onPppyFailCallback?.Invoke(failMsg);

    public abstract void SetRequestData();
    public virtual string GetOrderNoToCheck() => centerOrderNo;
    public abstract void GetOrder();
    public virtual bool SendOrderInfoToSdk(string orderInfo) => false;
    public virtual void ChangePppyWay(int iPppyWay) => pppyWay = iPppyWay;
    public virtual void HandleRePppy() { }
    public virtual void OnReceivedFromIOS(string msg) { }

    protected void SetDefaultParameter(PppyRequestBase request)
    {
        request.mac = request.imsi = CenterServerManage.mac;
        request.version = CenterServerManage.handleMsgVersion;
        request.extraInfo = $"{request.itemId}|{request.agentId}";
    }

    /// A failed transfer is only logged: the player may try again, and a later answer counts. The address holds the token.
    protected void Ask(string url, Action<string> onOrder, Action onRefused) => HttpUtil.Get(url, (code, reply) =>
    {
        if (code != 0) Log.Error($"GetOrderFailed => {url.Split('?')[0]}");
        else if (reply.StartsWith("ok_", StringComparison.Ordinal)) onOrder(reply);
        else
        {
            Log.Error(reply);
            ZERER_LuaUIAlertPanel.GetInstance().ShowMessageOneButton(reply, "确认", null, "提示");
            onRefused();
        }
    });
}

/// For builds without a channel SDK: an order number and nothing else, and in a release build not even that.
[PppyRequestData(typeof(DefaultInfullRequest))]
public sealed class DefaultPppy : PppyBase
{
    public sealed class DefaultInfullRequest : PppyRequestBase
    {
        public int bxflag;
    }

    public static PayIdentifiers Identifiers = new("", "");

    public override void SetRequestData()
    {
        mPppyRequest!.pppyType = pppyWay == 0 ? "63" : "39";
        mPppyRequest.thirdOrderId = pppyWay == 0 ? Identifiers.PaymentService : Identifiers.Wallet;
    }

    public override void GetOrder()
    {
        if (AppSetting.clientSetting is not { isRelease: false })
        {
            DoPppyStartOrderResultAction(1);
            return;
        }
        SetDefaultParameter(mPppyRequest!);
        SetRequestData();
        Ask(UrlUtil.GetRequestString(requestUrl, mPppyRequest!), reply => SendOrderInfoToSdk(reply), () => DoPppyStartOrderResultAction(1));
    }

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

    public static PayIdentifiers Identifiers = new("", "");

    public override void SetRequestData()
    {
        int stored = PlayerPrefsUtil.GetInt(WayKey, -1);
        pppyWay = Math.Max(stored, 0);
        mPppyRequest!.pppyType = pppyWay == 0 ? "64" : "80012";
        mPppyRequest.thirdOrderId = pppyWay == 0 ? Identifiers.PaymentService : Identifiers.Wallet;
    }

    public override void GetOrder()
    {
        var request = mPppyRequest!;
        SetDefaultParameter(request);
        SetRequestData();
        string url = $"{requestUrl}?userId={request.userId}&userToken={Uri.EscapeDataString(request.userToken)}&mac={Uri.EscapeDataString(request.mac)}"
            + $"&pid={request.agentId}&versionNum={Uri.EscapeDataString(request.version)}&infullAmount={request.pppyAmount}&infullType={request.pppyType}"
            + $"&szImsi={Uri.EscapeDataString(request.mac)}&szProductInfo=&szCpParams={Uri.EscapeDataString(request.extraInfo)}&szSource="
            + $"&szThirdOrderId={Uri.EscapeDataString(request.thirdOrderId)}&gameId=259";
        Log.Info($"pppy url: {requestUrl}");
        Ask(url, reply =>
        {
            Log.Info($"GetOrderSuccess:{reply}");
            SendPppyOrderInfo(reply, request.itemId);
        }, () => DoPppyFailAction("获取订单失败"));
    }

    /// "ok", the order, the text for the QR code, which may hold "_" itself, and a last field that nobody uses.
    public bool SendPppyOrderInfo(string orderInfo, int itemId)
    {
        string[] fields = orderInfo.Split('_');
        if (!orderInfo.StartsWith("ok", StringComparison.Ordinal) || fields.Length <= 3)
        {
            ZERER_LuaUIAlertPanel.GetInstance().ShowMessage($"订单无效 orderInfo = {orderInfo}", 10);
            return false;
        }
        centerOrderNo = fields[1];
        string QRstr = string.Join('_', fields[2..^1]);
        LuaGlobalFunc.ShowQRCodePppyInfo(new QRCodePppyInfo(itemId, pppyWay, centerOrderNo, QRstr, FailCallback, StartOrderCallback));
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
