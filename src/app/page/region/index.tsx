export { RegionPage as default } from '@/page/auth/region/RegionPage';
