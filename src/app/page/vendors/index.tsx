export { VendorStrategyPage as default } from '@/page/strategies/VendorStrategyPage';
