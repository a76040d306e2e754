export { AddCollectorPage as default } from '@/page/home/collector/AddCollectorPage';
