/** The Wi-Fi networks that devices and phones see here. */
export const networks = [
  { name: 'Carter Home', password: 'magpie-at-dawn', security: 'WPA2', frequency: 2437, level: -48 },
  { name: 'Carter Home 5G', password: 'magpie-at-dawn', security: 'WPA2', frequency: 5180, level: -57 },
  { name: 'Lee & Family', password: 'four-tall-gums', security: 'WPA2', frequency: 2412, level: -74 },
  { name: 'Café Wattle', password: '', security: 'OPEN', frequency: 2462, level: -83 },
];

/** What comes of joining a network. */
export function joinWifi(name: string, password: string): 'joined' | 'unknown network' | 'wrong password' {
  // Names must match exactly, capitals included, so 'carter home' is an unknown network.
  const network = networks.find((one) => one.name === name);
  if (!network) return 'unknown network';
  // An open network has an empty password here and takes whatever is offered: 'Café Wattle' is
  // joined with 'abc' too, while 'Lee & Family' needs its own.
  return network.password === '' || network.password === password ? 'joined' : 'wrong password';
}
