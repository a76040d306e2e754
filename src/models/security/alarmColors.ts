/** How the security pages show an alarm. */
export const SECURITY_ALARM_COLOR = '#F2B84B';
export const SECURITY_ALARM_TEXT_COLOR = '#FFD88A';
export const SECURITY_ALARM_BORDER_COLOR = 'rgba(242,184,75,0.42)';
export const SECURITY_ALARM_BACKGROUND_COLOR = 'rgba(112,79,24,0.50)';
export const SECURITY_ALARM_ICON_BACKGROUND_COLOR = 'rgba(242,184,75,0.18)';
export const SECURITY_ALARM_NODE_GRADIENT = ['rgba(120,86,25,0.96)', 'rgba(72,57,30,0.94)', 'rgba(39,36,41,0.96)'] as const;

/** How doors, cameras, wires and whole systems stand otherwise. */
export const protectionColors = { safe: '#19D7A1', warning: '#FFAA2B', unknown: '#8F99A3' } as const;
