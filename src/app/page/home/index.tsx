export { HomeSiteListPage as default } from '@/page/sites/list/HomeSiteListPage';
