export { PanelControllerScreen as default } from '@/page/panel/controller/PanelControllerScreen';
