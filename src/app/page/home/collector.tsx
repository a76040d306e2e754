export { AddCollectorPage as default } from '@/page/sites/collector/AddCollectorPage';
