/** A page that speaks with the app from its own side. */
export const buildLocalDemoHtml = () => `<!doctype html>
<html lang="en">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>Common WebView Demo</title>
<style>
  body { margin: 0; padding: 20px; background: #0b0f16; color: #e8edf5; font: 15px/1.5 system-ui, sans-serif; }
  .badge { display: inline-block; padding: 4px 12px; border-radius: 999px; background: #0085ff26; color: #6db8ff; font-size: 13px; }
  h1 { margin: 12px 0 4px; font-size: 22px; }
  .card { margin: 20px 0; padding: 16px; border-radius: 16px; background: #171d28; }
  pre { margin: 8px 0 0; white-space: pre-wrap; overflow-wrap: anywhere; font-size: 13px; color: #a9b6c8; }
  button { width: 100%; min-height: 48px; border: 0; border-radius: 12px; background: #0085ff; color: #fff; font: inherit; font-weight: 600; }
</style>
</head>
<body>
<span class="badge">Local HTML Demo</span>
<h1>Embedded content only</h1>
<p>This area is drawn inside the shared web view; the header and the footer of the app stay native.</p>
<div class="card">
  <strong>Latest message from app:</strong>
  <pre id="latest-message">Waiting for a message…</pre>
</div>
<button id="send-to-app" type="button">Send message to app</button>
<script>
  function show(message) {
    document.getElementById('latest-message').textContent = JSON.stringify(message, null, 2);
  }
  function send(type, payload) {
    if (window.ReactNativeWebView) window.ReactNativeWebView.postMessage(JSON.stringify({ type: type, payload: payload }));
  }
  function attach() {
    var bridge = window.__COMMON_WEBVIEW_BRIDGE__;
    if (!bridge) return;
    bridge.onMessage = show;
    var waiting = bridge.consumeQueue ? bridge.consumeQueue() : [];
    if (waiting.length > 0) show(waiting[waiting.length - 1]);
  }
  window.addEventListener('app-message', function (event) {
    show(event.detail);
  });
  document.getElementById('send-to-app').addEventListener('click', function () {
    send('web.button-clicked', { source: 'local-html', clickedAt: new Date().toISOString() });
  });
  attach();
  send('web.ready', { source: 'local-html' });
</script>
</body>
</html>`;
