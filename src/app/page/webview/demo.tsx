export { WebViewDemoPage as default } from '@/page/webview/WebViewDemoPage';
