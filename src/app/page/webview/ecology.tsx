export { EcologyWebViewPage as default } from '@/page/webview/EcologyWebViewPage';
