export { GlobalStrategyPage as default } from '@/page/strategies/GlobalStrategyPage';
