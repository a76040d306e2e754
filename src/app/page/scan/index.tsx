export { ScanPage as default } from '@/page/scan/ScanPage';
