export { SmartPanelScreen as default } from '@/page/panel/SmartPanelScreen';
