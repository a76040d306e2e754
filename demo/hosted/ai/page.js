/* The assistant's page of the sample service. It knows the app only by what the app gives it: its host interface and its messages. */
(async function () {
  // Key of the session id in sessionStorage, which outlives a reload but not the tab. The
  // conversation's key is derived from it.
  const SESSION = 'energy-agent-h5.product-session-id';
  const find = (id) => document.getElementById(id);
  // Does nothing in an ordinary browser, where the app's bridge is absent. The bridge carries
  // strings, hence the JSON.
  const tell = (message) => window.ReactNativeWebView && window.ReactNativeWebView.postMessage(JSON.stringify(message));
  const tellState = (state) => tell({ type: 'energy-agent/startup-state', payload: { state } });

  // Sent before anything is awaited, so the app learns the version even if the start fails later.
  tell({ type: 'energy-agent/document-version', payload: { version: document.querySelector('meta[name=version]').content } });
  tellState('loading');

  /** Some phones give the page its host a moment late. */
  async function findHost() {
    // Looks up to 50 times, 100 ms apart, so it gives up after about five seconds and returns
    // undefined.
    for (let tries = 0; tries < 50 && !window.__ENERGY_AGENT_OS_HOST__; tries++) await new Promise((resolve) => setTimeout(resolve, 100));
    return window.__ENERGY_AGENT_OS_HOST__;
  }
  const host = await findHost();
  if (!host) {
    tellState('failed');
    return;
  }
  const { acceptLanguage, deviceId } = await host.getSessionRequestContext();
  // Only exactly 'zh-CN' gives Chinese; any other language gets English.
  const isChinese = acceptLanguage === 'zh-CN';
  const say = ([english, chinese]) => (isChinese ? chinese : english);
  document.documentElement.lang = isChinese ? 'zh' : 'en';

  // ---- the conversation, which a reload takes up again
  const storeKey = `${SESSION}.conversation`;
  const conversation = JSON.parse(sessionStorage.getItem(storeKey) || '[]');
  // Only draws a line. Text goes in as textContent, so markup in a question or answer shows as
  // typed.
  function add(who, text) {
    const line = document.createElement('p');
    line.className = `said ${who}`;
    line.textContent = text;
    find('talk').append(line);
    line.scrollIntoView({ block: 'end' });
  }
  // Stores the line as well as drawing it; use this for new lines and add for those already
  // stored.
  function speak(who, text) {
    conversation.push([who, text]);
    sessionStorage.setItem(storeKey, JSON.stringify(conversation));
    add(who, text);
  }

  async function startSession() {
    // A reload finds the id here and keeps its session without asking the service again.
    const known = sessionStorage.getItem(SESSION);
    if (known) return known;
    const response = await fetch('/api/v1/sessions', { method: 'POST', headers: { authorization: `Bearer ${await host.getAccessToken()}` } });
    // This message doubles as the startup state that the app is told below, so both must keep the
    // same wording.
    if (response.status === 401) throw new Error('authentication-required');
    const { sessionId } = await response.json();
    sessionStorage.setItem(SESSION, sessionId);
    return sessionId;
  }

  // ---- what it can do
  async function getHome() {
    const site = await host.getSelectedSite();
    // The text is already a sentence in the user's language, and explain passes such messages
    // through unchanged.
    if (!site) throw new Error(say(['Select a plant first.', '请先选择电站。']));
    return site;
  }
  async function ask(action, homeId) {
    // The business service gets the bare token, while the session request above puts Bearer before
    // it.
    const headers = { Authorization: await host.getAccessToken(), 'Accept-Language': acceptLanguage, deviceId };
    const response = await fetch(`${await host.getBusinessApiBaseUrl()}/quon/v1/${action}?homeId=${encodeURIComponent(homeId)}`, { headers });
    return (await response.json()).data;
  }
  async function describeHome() {
    const { siteId, siteName } = await getHome();
    const { pvPower, loadPower, esSoc } = await ask('overview/getHomeRunStatus', siteId);
    return say([
      `${siteName}: ${pvPower} kW from the roof, ${loadPower} kW in use, the battery holds ${esSoc}%.`,
      `${siteName}：光伏${pvPower} kW，用电${loadPower} kW，电池电量${esSoc}%。`,
    ]);
  }

  // Kilowatts. A bar is 22% high per kilowatt, so the peak of 4.3 reaches 94.6%; zero still gets
  // 1% to stay visible.
  const sunnyDay = [0, 0, 0, 0.2, 0.9, 2.1, 3.4, 4.2, 4.3, 3.6, 2.4, 1.1, 0.2, 0, 0, 0];
  function showChart() {
    const chart = document.createElement('section');
    chart.className = 'chart';
    const bars = document.createElement('div');
    bars.innerHTML = sunnyDay.map((power) => `<i style="height:${Math.max(1, power * 22)}%"></i>`).join('');
    const toggle = document.createElement('button');
    const show = (isFull) => {
      chart.classList.toggle('full', isFull);
      toggle.textContent = say(isFull ? ['Leave full screen', '退出全屏'] : ['Full screen', '全屏']);
    };
    // The host decides: a click only asks, and the chart changes once the host reports the new
    // state. That also covers a full screen that ends without the button.
    host.chartFullscreen.subscribe(({ active }) => show(active));
    toggle.onclick = () => host.chartFullscreen[chart.classList.contains('full') ? 'exit' : 'enter']().catch((error) => speak('assistant', error.message));
    show(false);
    chart.append(bars, toggle);
    find('talk').append(chart);
    chart.scrollIntoView({ block: 'end' });
  }

  // Any failure becomes null after the app has been told, and the page stops before it builds
  // suggestions or greets.
  const sessionId = await startSession().catch((error) => {
    tellState(error.message === 'authentication-required' ? error.message : 'failed');
    return null;
  });
  if (!sessionId) return;

  // 32 random bytes in base64 made fit for URLs: 44 characters, less the one '=' of padding, leave
  // 43.
  const makeReference = () =>
    btoa(String.fromCharCode(...crypto.getRandomValues(new Uint8Array(32))))
      .replace(/\+/g, '-')
      .replace(/\//g, '_')
      .replace(/=/g, '');
  async function setUpCharger() {
    // Each call makes a new interaction with its own challenge, good for ten minutes. It offers
    // the first capability that the host lists.
    const { receiptRef } = await host.interactions.execute({
      protocolVersion: 1,
      sessionId,
      activityId: 'set-up-charger',
      interactionId: `interaction-${Date.now()}`,
      revision: 1,
      capabilityId: host.interactions.getCapabilities()[0],
      target: { label: say(['Charger in the garage', '车库充电桩']), reference: 'garage-charger' },
      challenge: makeReference(),
      expiresAt: new Date(Date.now() + 10 * 60000).toISOString(),
    });
    return say([`The charger is on the Wi-Fi. Receipt ${receiptRef.slice(0, 6)}.`, `充电桩已连接 Wi-Fi，回执 ${receiptRef.slice(0, 6)}。`]);
  }
  // Returns the act instead of running it, so the table below can hold it ready. For home 'h1' and
  // 'camera-2' the device id is 'h1-camera-2'; without a device the screen gets just the home.
  const open = (screen, device) => async () => {
    const { siteId: homeId } = await getHome();
    await host.navigation[screen](
      device ? { deviceId: `${homeId}-${device}`, homeId, ...(screen === 'openCameraDetail' && { deviceName: 'Garage' }) } : { homeId },
    );
    return say(['Here you are.', '已为您打开。']);
  };

  // Each entry pairs a name in both languages with an async act. What the act returns is spoken;
  // undefined leaves the assistant silent, as after the chart.
  const abilities = [
    [['How is my home doing?', '我家现在怎么样？'], describeHome],
    [['Show a sunny day', '显示晴天发电'], async () => void showChart()],
    [['Scan a label', '扫描标签'], async () => (await host.qr.scan()).text],
    [['Find a charger nearby', '查找附近充电桩'], async () => (await host.bluetooth.scan()).name],
    [['Put the charger on Wi-Fi', '充电桩配网'], setUpCharger],
    [['Show the garage', '查看车库'], open('openCamera', 'camera-2')],
    [['Open the garage camera', '打开车库摄像头'], open('openCameraDetail', 'camera-2')],
    [['All cameras', '全部摄像头'], open('openCameraList')],
    [['Open the charger', '打开充电桩'], open('openCharger', 'charger')],
    [['Electricity price', '电价'], open('openElectricityPrice')],
    [['Sign in again', '重新登录'], async () => void host.requestLogin()],
    [['Goodbye', '再见'], async () => void host.close()],
  ];
  /** The app tells failures by codes. */
  function explain({ message }) {
    // Codes consist of capitals and underscores. Anything else is taken for a readable sentence
    // and shown as it is.
    if (!/^[A-Z_]+$/.test(message)) return message;
    // Comes before the endings: QR_SCAN_CANCELLED should lead to typing the number, not to the
    // general reply for cancelling.
    if (message.startsWith('QR_SCAN')) return say(['You can type the serial number here instead.', '您也可以在这里输入序列号。']);
    if (message.endsWith('_CANCELLED')) return say(['All right, another time.', '好的，下次再说。']);
    if (message.endsWith('_UNKNOWN')) return say(['Check the charger before you try again: it may be set up already.', '请先检查充电桩，它可能已经配网成功。']);
    return say(['That did not work. Please try again.', '未能完成，请重试。']);
  }
  async function answer(question) {
    speak('user', question);
    // The question must equal a name in either language. With no match the empty array leaves act
    // undefined and otherwise replies.
    const [, act] = abilities.find(([name]) => name.includes(question)) || [];
    const otherwise = async () => say(['I am only a sample and know the suggestions below.', '我只是示例，只能回答下方的建议。']);
    const text = await (act || otherwise)().catch(explain);
    if (text) speak('assistant', text);
  }
  for (const [name] of abilities) {
    const button = document.createElement('button');
    button.textContent = say(name);
    button.onclick = () => answer(say(name));
    find('suggestions').append(button);
  }
  find('question').placeholder = say(['Ask something', '请输入问题']);
  find('send').ariaLabel = say(['Send', '发送']);
  find('ask').onsubmit = (event) => {
    event.preventDefault();
    const question = find('question').value.trim();
    find('question').value = '';
    if (question) void answer(question);
  };

  // ---- what the app asks
  function showSessions() {
    const list = find('sessions');
    // Both buttons close the list through onclick. The new conversation adds its work as a
    // listener, since setting onclick again would lose the closing.
    const [current, fresh] = [say(['This conversation', '当前会话']), say(['New conversation', '新会话'])].map((text) =>
      Object.assign(document.createElement('button'), { textContent: text, onclick: () => (list.hidden = true) }),
    );
    fresh.addEventListener('click', () => {
      // Emptied in place, because speak goes on pushing to this same array.
      conversation.length = 0;
      sessionStorage.removeItem(storeKey);
      find('talk').replaceChildren();
      void greet();
    });
    list.replaceChildren(current, fresh);
    list.hidden = false;
  }
  window.addEventListener('app-message', ({ detail }) => {
    // The conversation is stored with every word, so it may close at any time.
    if (detail.type === 'energy-agent/prepare-close')
      tell({ type: 'energy-agent/prepare-close-result', requestId: detail.requestId, payload: { outcome: 'succeeded' } });
    if (detail.type === 'energy-agent/open-session-drawer') showSessions();
  });

  async function greet() {
    const { name } = await host.getUserInfo();
    speak('assistant', say([`Hello ${name}, what can I do for you?`, `${name}，您好！需要什么帮助？`]));
  }
  // Stored lines go through add: speak would store them again and double the conversation with
  // each reload.
  for (const line of conversation) add(...line);
  if (conversation.length === 0) await greet();
  // Comes last, when the talk is drawn and the listener for the app's messages is in place.
  tellState('ready');
})();
