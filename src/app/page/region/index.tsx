export { RegionPage as default } from '@/page/region/RegionPage';
