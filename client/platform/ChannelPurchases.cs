/*
 * Pays for items through the channel's SDK, with a variant for iOS. SetRequestData puts the
 * channel's ids into the request, GenerateUrlFormRequestData writes them into the URL, and
 * TakeOrder passes the order text to SendOrderInfoToSdk, which extracts the order number and calls
 * the virtual Pay. The iOS class replaces the steps that touch the SDK, hears the outcome as text
 * in OnReceivedFromIOS, and settles leftover purchases in HandleRePppy after asking the web
 * service.
 */
namespace Client;

public class TessaraSDKPppyRequest : PppyRequestBase
{
    public string channelId = "", apcId = "";
    public int sdkAgentId;
}

/// The channel's SDK asks the player for the money. What becomes of it, its host tells later.
[PppyRequestData(typeof(TessaraSDKPppyRequest))]
public class TessaraSDKPppy : PppyBase
{
    sealed class OrderInfo
    {
        public string? appOrderNo = null, notifyUrl = null, returnUrl = null;
    }

    /// <summary>
    /// Needs mPppyRequest to be set already, and to this type: another type fails at the cast, null
    /// at the first member used.
    /// </summary>
    protected TessaraSDKPppyRequest Request => (TessaraSDKPppyRequest)mPppyRequest!;

    public override void SetRequestData()
    {
        if (ReadyBridge<TessaraSDK>() is { } sdk) SetChannel(sdk.GetChannelId(), sdk.GetApcId());
    }

    /// <summary>
    /// Null covers three cases: no manager, an SDK of another type, or one not yet initiated.
    /// Callers then leave the request unchanged or refuse the payment.
    /// </summary>
    protected static T? ReadyBridge<T>() where T : SdkApiBase => RPG_SdkManager.Get()?.GetSDK() is T sdk && sdk.IsSDKInitiated() ? sdk : null;

    protected void SetChannel(string channelId, string apcId) =>
        (Request.channelId, Request.apcId, Request.sdkAgentId, Request.pppyType) = (channelId, apcId, Util.GetAgentId(), "0");

    public override string GenerateUrlFormRequestData()
    {
        // Text values are escaped so that an & inside one can't start a new parameter. The mac is
        // escaped once and sent under two names.
        string mac = Uri.EscapeDataString(Request.mac);
        return $"{requestUrl}channelId={Uri.EscapeDataString(Request.channelId)}&apcId={Uri.EscapeDataString(Request.apcId)}&infullType={Request.pppyType}"
            + $"&ItemId={Request.itemId}&agentId={Request.sdkAgentId}&userId={Request.userId}&clientVersion={Uri.EscapeDataString(Request.version)}&mac={mac}&szImsi={mac}";
    }

    protected override bool TakeOrder(string order, int itemId) => SendOrderInfoToSdk(order, itemId);

    /// "ok_" and the order. An item without a price costs nothing: the price is the server's affair.
    public bool SendOrderInfoToSdk(string orderInfo, int itemId)
    {
        string[] fields = orderInfo.Split('_');
        if (!orderInfo.StartsWith("ok", StringComparison.Ordinal) || fields.Length < 2) return false;
        OrderInfo? order = null;
        // A parse failure logs only the JSON path, not the order's content; order stays null and
        // the next check refuses it.
        try { order = JsonUtil.DeserializeObject<OrderInfo>(fields[1]); }
        catch (System.Text.Json.JsonException e) { Log.Error($"the order can't be read: {e.Path}"); }
        if (order?.appOrderNo is not { Length: > 0 } number) return false;

        centerOrderNo = number;
        int fenInYuan = 100;
        // A missing item leaves price at 0, giving amount 0 and an empty name. A price of 6 gives
        // amount 600 and the name "6元点券礼包".
        bool hasPrice = ZERER_GlobalData.g_dicPiboPointServerConfig.TryGetValue(itemId, out int price);
        try { return Pay(number, price * fenInYuan, itemId.ToString(), hasPrice ? $"{price}元点券礼包" : "", order.notifyUrl ?? "", order.returnUrl ?? ""); }
        catch (Exception e)
        {
            Log.Error($"the channel did not take the order: {Masked(e.Message)}");
            return false;
        }
    }

    /// False when the SDK isn't ready.
    protected virtual bool Pay(string order, int amount, string productId, string productName, string notifyUrl, string returnUrl)
    {
        const string Other = "其他";
        if (ReadyBridge<TessaraSDK>() is not { } sdk) return false;
        // The flag is 1 after a login through the channel; other players are identified to the SDK
        // by their user id. Returning true means that the SDK was called, not that money was paid.
        if (ZERER_GlobalData.m_iSdkLogin == 1) sdk.CpUserPay(order, amount, productId, productName, Other, null, null, notifyUrl, returnUrl, null, 1, "0");
        else sdk.GameUserPppy(order, amount, productId, productName, Other, null, null, notifyUrl, returnUrl, null, 1, ZERER_GlobalData.m_iUserId, 0, 1, 1, "0");
        return true;
    }
}

/// On iOS the store keeps purchases that nobody has finished; they are settled when the scripts ask for it.
[PppyRequestData(typeof(TessaraSDKPppyRequest))]
public sealed class TessaraSDKPppy_IOS : TessaraSDKPppy
{
    public sealed class OrderStatus
    {
        public int resultType;
        public string errorMsg = "";
        /// <summary>
        /// Runs parallel to orderNoList: the type at a position belongs to the order number at the
        /// same position.
        /// </summary>
        public List<int> orderTypeList = [];
        public List<string> orderNoList = [];
    }

    public override void SetRequestData()
    {
        if (ReadyBridge<TessaraSDK_IOS>() is { } sdk) SetChannel(sdk.GetChannelId(), IOSUtil._TessaraGetApcId());
    }

    protected override bool Pay(string order, int amount, string productId, string productName, string notifyUrl, string returnUrl)
    {
        if (ReadyBridge<TessaraSDK_IOS>() is null) return false;
        // The native side gets one string, so the order of the fields is part of the contract with
        // it.
        IOSUtil._TessaraSDKPppy(string.Join('|', order, ZERER_GlobalData.m_iUserId, productId, amount, notifyUrl, returnUrl, productName), ZERER_GlobalData.m_iSdkLogin);
        return true;
    }

    /// The message may hold the separator.
    public override void OnReceivedFromIOS(string msg)
    {
        // The limit of 3 keeps later separators in the message: "onTessaraSDKPppyResult|fail|a|b"
        // yields "a|b". Other names, or fewer than three parts, are ignored.
        if (msg.Split('|', 3) is not ["onTessaraSDKPppyResult", var result, var message]) return;
        if (result == "success") DoPppyStartOrderResultAction(0);
        else DoPppyFailAction(message);
    }

    public override void HandleRePppy()
    {
        Log.Info("checking local orders for ios ...");
        string history = IOSUtil._TessaraSDKHistoryOrder();
        if (history == "")
        {
            Log.Info("no order need rebuy ...");
            return;
        }
        // Must come before the URL is built, which takes user id and token from Request.
        SetUserInfo(ZERER_GlobalData.m_iUserId.ToString(), ZERER_GlobalData.m_szUserToken);
        string url = $"{CenterServerManage.m_urlWebUrl}/data/appleCheck.do?userId={Request.userId}&userToken={Uri.EscapeDataString(Request.userToken)}"
            + $"&appOrder={Uri.EscapeDataString(history)}";
        // The URL carries the user's token, so the callback logs this masked form.
        string shown = Masked(url);
        HttpUtil.Get(url, (code, reply) =>
        {
            // On a failed request no transaction is handled.
            if (code == 0) Settle(reply);
            else Log.Error($"httpFailed -> {shown}");
        });
    }

    void Settle(string reply)
    {
        OrderStatus? status = null;
        try { status = JsonUtil.DeserializeObject<OrderStatus>(reply); }
        catch (System.Text.Json.JsonException e) { Log.Error(e.StackTrace ?? e.Message); }
        if (status is null) return;
        // Zip stops at the shorter list: three order numbers with two types settle two orders.
        if (status.resultType == -1) Log.Error(Masked(status.errorMsg));
        else foreach (var (order, type) in status.orderNoList.Zip(status.orderTypeList)) IOSUtil._HandleTransaction(order, type);
    }
}
