/*
 * Maps panel and contact states to colours: green for online and closed, one grey for all other
 * states, unknown included.
 */
import type { ContactState, PanelStatus } from '@/models/panel/panel';

export const STRUCTURE_FLOW_COLOR = '#32ED70';
export const STRUCTURE_LINE_COLOR = '#9AA1A9';

export const statusColors: Record<PanelStatus, string> = { online: '#36C763', offline: '#8E8E93', unknown: '#8E8E93' };
export const contactColors: Record<ContactState, string> = { closed: '#36C763', open: '#8E8E93', unknown: '#8E8E93' };
