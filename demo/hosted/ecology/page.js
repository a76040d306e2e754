/* The ecology page of the sample service. It knows the app only by the messages that they exchange. */
(function () {
  const parameters = new URLSearchParams(location.search);
  const isChinese = parameters.get('lang') === 'zh-CN';
  const say = ([english, chinese]) => (isChinese ? chinese : english);
  document.documentElement.lang = isChinese ? 'zh' : 'en';

  const kinds = [
    {
      id: 'sensors',
      name: ['Sensors', '传感器'],
      about: ['Doors, water, smoke and movement. Each joins through the gateway in a minute.', '门窗、水浸、烟雾和移动传感器，一分钟即可通过网关接入。'],
      color: '#5ad19a',
      icon: 'M12 3a9 9 0 0 1 9 9M12 7a5 5 0 0 1 5 5M12 11a1 1 0 1 1 0 2 1 1 0 0 1 0-2M5 21l5-7',
    },
    {
      id: 'lights',
      name: ['Lights and switches', '灯光与开关'],
      about: ['Switches, sockets and curtains follow your scenes and your solar power.', '开关、插座和窗帘可跟随场景与光伏发电自动运行。'],
      color: '#ffc861',
      icon: 'M9 18h6M10 21h4M12 3a6 6 0 0 0-3 11v1h6v-1a6 6 0 0 0-3-11',
    },
    {
      id: 'cameras',
      name: ['Cameras', '摄像头'],
      about: ['Indoor and outdoor cameras that know people from pets.', '室内外摄像头可区分人与宠物。'],
      color: '#ff8d7a',
      icon: 'M4 7h11v10H4zM15 11l5-3v8l-5-3',
    },
    {
      id: 'chargers',
      name: ['Chargers', '充电桩'],
      about: ['7 to 22 kW, charging when your roof has power to spare.', '7至22千瓦，在光伏富余时自动充电。'],
      color: '#4db2ff',
      icon: 'M5 21V4h8v17M3 21h12M13 11h2a2 2 0 0 1 2 2v3a2 2 0 0 0 4 0V8l-3-3M10 8l-3 4h3l-1 4',
    },
  ];
  /** Kilowatts that a connected home takes from its own roof, hour by hour. */
  const ownPower = [0, 0, 0, 0, 0, 0.1, 0.4, 1.1, 2, 2.9, 3.6, 4.1, 4.3, 4.2, 3.7, 3, 2.1, 1.2, 0.9, 0.8, 0.7, 0.6, 0.4, 0.2];

  // ---- the app around the page
  const tell = (message) => window.ReactNativeWebView && window.ReactNativeWebView.postMessage(JSON.stringify(message));
  // Stays false until the app sends its context, and until then the chart fills only the page.
  let hasNativeFullscreen = false;
  let requests = 0;
  // Requests still waiting for the app, by requestId, each with the function that settles its
  // promise.
  const answers = new Map();

  function askFullscreen(active) {
    // The counter keeps two requests made in the same millisecond apart.
    const requestId = `chart-${Date.now()}-${(requests += 1)}`;
    return new Promise((resolve, reject) => {
      // The promise stays open until a result with this requestId arrives; an outcome other than
      // 'succeeded' rejects with the app's code.
      answers.set(requestId, ({ outcome, code }) => (outcome === 'succeeded' ? resolve() : reject(new Error(code))));
      tell({ type: 'ecology.fullscreen-request', requestId, payload: { active } });
    });
  }

  const handlers = {
    'ecology.context': ({ payload }) => {
      hasNativeFullscreen = payload.nativeFullscreen;
      // Hands the safe area to the styles as --top, --right, --bottom and --left; a top of 47
      // becomes '47px'.
      for (const side of ['top', 'right', 'bottom', 'left']) document.documentElement.style.setProperty(`--${side}`, `${payload.safeArea[side]}px`);
    },
    'ecology.fullscreen-result': ({ requestId, payload }) => {
      const settle = answers.get(requestId);
      // Removed at once, so a repeated result finds nothing and is ignored, like one with an
      // unknown id.
      answers.delete(requestId);
      if (settle) settle(payload);
    },
    'ecology.fullscreen-reset': () => showFull(false),
  };
  // Messages of a type without a handler are passed over.
  window.addEventListener('app-message', ({ detail }) => handlers[detail.type] && handlers[detail.type](detail));

  // ---- what the page shows
  const element = (tag, fields, ...children) => {
    // Fields are set as properties, not attributes: className rather than class, and onclick takes
    // a function. A style string works because assigning it replaces the element's inline style.
    const made = Object.assign(document.createElement(tag), fields);
    made.append(...children);
    return made;
  };
  const drawing = (path, color) =>
    element('span', {
      innerHTML: `<svg viewBox="0 0 24 24" fill="none" stroke="${color}" stroke-width="1.8" stroke-linejoin="round" stroke-linecap="round"><path d="${path}"/></svg>`,
    });
  const content = document.getElementById('content');
  const title = document.getElementById('title');

  // The chart now on the page, or null while a single kind is shown.
  let chart = null;
  function showFull(isFull) {
    // The app may send a reset while no chart is there.
    if (!chart) return;
    chart.classList.toggle('full', isFull);
    const button = chart.querySelector('button');
    button.ariaLabel = say(isFull ? ['Leave full screen', '退出全屏'] : ['Full screen', '全屏']);
  }
  async function toggleFull() {
    const isFull = !chart.classList.contains('full');
    // The page changes first and the phone is asked afterwards, so a refusal is only logged and
    // the chart stays as the user chose.
    showFull(isFull);
    if (!hasNativeFullscreen) return;
    // A phone that doesn't turn still shows the chart over the whole page.
    await askFullscreen(isFull).catch((error) => console.log('The phone did not turn', error.message));
  }

  function makeChart() {
    // The scale ends at 4.5 kW, a little above the peak: 4.3 gives about 96%. Hours without power
    // keep a bar of 1%.
    const bars = ownPower.map((power) => element('i', { style: `height:${Math.max(1, (power / 4.5) * 100)}%` }));
    const button = element('button', { className: 'round', onclick: toggleFull }, drawing('M4 9V4h5M20 9V4h-5M4 15v5h5M20 15v5h-5', '#fff'));
    const heading = element('h2', {}, say(['A day of own power', '一天的自发自用']));
    chart = element(
      'section',
      { className: 'card' },
      element('header', {}, heading, button),
      element('div', { className: 'chart' }, ...bars),
      element('div', { className: 'hours' }, ...['0:00', '6:00', '12:00', '18:00', '24:00'].map((hour) => element('span', {}, hour))),
    );
    // Must follow the assignment to chart, since showFull reads it, and this call also gives the
    // button its first label.
    showFull(false);
    return chart;
  }

  function showAll() {
    title.textContent = say(['Device ecosystem', '设备生态']);
    const intro = say(['Everything that works together in your home.', '可在您家中协同工作的全部设备。']);
    const open = (kind) => () => {
      // The app reads here whether its back key has somewhere to go in this page.
      history.pushState({ back: 'all' }, '', `#${kind.id}`);
      // pushState doesn't fire popstate, so the new view has to be drawn by hand.
      show();
    };
    const tiles = kinds.map((kind) =>
      element('button', { className: 'kind', onclick: open(kind) }, drawing(kind.icon, kind.color), element('h2', {}, say(kind.name))),
    );
    const call = element('a', { className: 'call', href: 'tel:+61 (2) 5550-0100' }, say(['Call an adviser', '致电顾问']));
    // Replaces everything, with a new chart each time, so coming back from a kind shows it at
    // normal size.
    content.replaceChildren(element('p', {}, intro), element('div', { className: 'kinds' }, ...tiles), makeChart(), call);
  }

  function show() {
    // The hash alone chooses the view, so a reload on '#lights' shows the lights again. No hash,
    // or an unknown one, shows all kinds.
    const kind = kinds.find(({ id }) => location.hash === `#${id}`);
    if (!kind) {
      showAll();
      return;
    }
    // The chart leaves the page here; dropping it makes a later reset from the app do nothing.
    chart = null;
    title.textContent = say(kind.name);
    content.replaceChildren(element('section', { className: 'card' }, drawing(kind.icon, kind.color), element('p', {}, say(kind.about))));
  }

  const close = document.getElementById('close');
  close.ariaLabel = say(['Close', '关闭']);
  // The back mark exists only on entries that a tile pushed. There the button returns to all
  // kinds; elsewhere, as on a page opened directly at '#lights', it asks the app to close.
  close.onclick = () => (history.state && history.state.back ? history.back() : tell({ type: 'ecology.close' }));
  // Covers the way back, by this page's button or the phone's key: the hash has changed by then
  // and show reads it anew.
  window.addEventListener('popstate', show);
  show();
  // Sent last, when the message listener is in place, so an answer from the app can't come too
  // early.
  tell({ type: 'ecology.ready' });
})();
