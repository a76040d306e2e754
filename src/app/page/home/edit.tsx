export { HomeEditSitePage as default } from '@/page/sites/siteForm/HomeEditSitePage';
