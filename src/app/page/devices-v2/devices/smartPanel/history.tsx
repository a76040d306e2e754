export { SmartPanelHistoryScreen as default } from '@/page/panel/SmartPanelHistoryScreen';
