export { HomeSiteListPage as default } from '@/page/home/sites/HomeSiteListPage';
