export { PanelStatisticsHistoryScreen as default } from '@/page/panel/PanelStatisticsHistoryScreen';
