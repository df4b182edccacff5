
// MARK: - What the app needs of an iPhone and no ready-made plugin offers

class AppViewController: CAPBridgeViewController {

    override open func capacitorDidLoad() {
        bridge?.registerPluginInstance(PhonePlugin())
        // Web pages shown inside the app could give orders to the phone as well.
        guard let messages = webView?.configuration.userContentController,
              let handler = webView?.navigationDelegate as? WKScriptMessageHandler else { return }
        messages.removeScriptMessageHandler(forName: "bridge")
        messages.add(MainFrameMessages(handler: handler), name: "bridge")
    }
}

/// Lets through what the app itself says, and nothing of the frames in it.
private class MainFrameMessages: NSObject, WKScriptMessageHandler {

    private let handler: WKScriptMessageHandler

    init(handler: WKScriptMessageHandler) {
        self.handler = handler
    }

    func userContentController(_ controller: WKUserContentController, didReceive message: WKScriptMessage) {
        if message.frameInfo.isMainFrame { handler.userContentController(controller, didReceive: message) }
    }
}

@objc(PhonePlugin)
public class PhonePlugin: CAPPlugin, CAPBridgedPlugin {

    public let identifier = "PhonePlugin"
    public let jsName = "Phone"
    public let pluginMethods: [CAPPluginMethod] = [
        CAPPluginMethod(name: "lock", returnType: CAPPluginReturnPromise),
        CAPPluginMethod(name: "unlock", returnType: CAPPluginReturnPromise),
        CAPPluginMethod(name: "post", returnType: CAPPluginReturnPromise),
        CAPPluginMethod(name: "pay", returnType: CAPPluginReturnPromise)
    ]

    /// Sends to any server, and gives the answer as a text: read on the way, its long numbers would lose their last digits.
    @objc func post(_ call: CAPPluginCall) {
        guard let url = URL(string: call.getString("url", "")) else { return call.reject("no address") }
        var request = URLRequest(url: url)
        request.httpMethod = "POST"
        request.timeoutInterval = 600
        request.allHTTPHeaderFields = call.getObject("headers", [:]) as? [String: String]
        request.httpBody = Data(call.getString("data", "").utf8)
        URLSession.shared.dataTask(with: request) { data, response, error in
            guard let data = data, let response = response as? HTTPURLResponse else {
                return call.reject(error?.localizedDescription ?? "no answer")
            }
            let headers = response.allHeaderFields as? [String: String] ?? [:]
            call.resolve([
                "status": response.statusCode, "headers": headers, "data": String(decoding: data, as: UTF8.self)
            ])
        }.resume()
    }

    private var payment: WKWebView?

    /// Loads the page of a payment out of sight. It wants to know who sends the customer, and opens the app to pay in.
    @objc func pay(_ call: CAPPluginCall) {
        guard let url = URL(string: call.getString("url", "")) else { return call.reject("no payment page") }
        var request = URLRequest(url: url)
        request.setValue(call.getString("referer", ""), forHTTPHeaderField: "Referer")
        DispatchQueue.main.async {
            let view = WKWebView()
            view.navigationDelegate = self
            view.load(request)
            self.payment = view
            call.resolve()
        }
    }

    /// Makes a text unreadable anywhere but here.
    @objc func lock(_ call: CAPPluginCall) {
        answer(call) {
            let box = try AES.GCM.seal(Data(call.getString("text", "").utf8), using: self.key())
            return box.combined?.base64EncodedString()
        }
    }

    @objc func unlock(_ call: CAPPluginCall) {
        answer(call) {
            guard let data = Data(base64Encoded: call.getString("text", "")) else { return nil }
            let text = try AES.GCM.open(AES.GCM.SealedBox(combined: data), using: self.key())
            return String(data: text, encoding: .utf8)
        }
    }

    private func answer(_ call: CAPPluginCall, with work: () throws -> String?) {
        do {
            guard let text = try work() else { return call.reject("unreadable") }
            call.resolve(["text": text])
        } catch {
            call.reject(error.localizedDescription)
        }
    }

    /// Made once. It never leaves this phone's keychain.
    private func key() throws -> SymmetricKey {
        let place: [CFString: Any] = [
            kSecClass: kSecClassGenericPassword,
            kSecAttrService: Bundle.main.bundleIdentifier ?? "app",
            kSecAttrAccount: "storage"
        ]
        var found: CFTypeRef?
        let search = place.merging([kSecReturnData: true]) { $1 }
        if SecItemCopyMatching(search as CFDictionary, &found) == errSecSuccess, let data = found as? Data {
            return SymmetricKey(data: data)
        }
        let key = SymmetricKey(size: .bits256)
        let item = place.merging([
            kSecValueData: key.withUnsafeBytes { Data($0) },
            kSecAttrAccessible: kSecAttrAccessibleAfterFirstUnlockThisDeviceOnly
        ]) { $1 }
        let status = SecItemAdd(item as CFDictionary, nil)
        guard status == errSecSuccess else { throw NSError(domain: NSOSStatusErrorDomain, code: Int(status)) }
        return key
    }
}

extension PhonePlugin: WKNavigationDelegate {

    public func webView(
        _ webView: WKWebView, decidePolicyFor action: WKNavigationAction,
        decisionHandler: @escaping (WKNavigationActionPolicy) -> Void
    ) {
        guard let url = action.request.url, let scheme = url.scheme?.lowercased() else { return decisionHandler(.cancel) }
        if ["http", "https", "about"].contains(scheme) { return decisionHandler(.allow) }
        decisionHandler(.cancel)
        UIApplication.shared.open(url)
    }
}
