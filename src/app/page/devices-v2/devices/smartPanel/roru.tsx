export { SmartPanelRoruScreen as default } from '@/page/panel/controller/SmartPanelRoruScreen';
