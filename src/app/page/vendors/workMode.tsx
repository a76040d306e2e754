export { FoxVendorStrategyPage as default } from '@/page/strategies/FoxVendorStrategyPage';
