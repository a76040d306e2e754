import type { ContactState, PanelStatus } from '@/models/panel/panel';

export const FLOW_COLOR = '#32ED70';
export const LINE_COLOR = '#9AA1A9';

export const statusColors: Record<PanelStatus, string> = { online: '#36C763', offline: '#8E8E93', unknown: '#8E8E93' };
export const contactColors: Record<ContactState, string> = { closed: '#36C763', open: '#8E8E93', unknown: '#8E8E93' };
