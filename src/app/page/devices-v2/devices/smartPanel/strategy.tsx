export { SmartPanelStrategyScreen as default } from '@/page/panel/SmartPanelStrategyScreen';
