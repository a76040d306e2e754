export { HomeEditSitePage as default } from '@/page/home/siteForm/HomeEditSitePage';
