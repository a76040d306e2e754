export { HomeCreateSitePage as default } from '@/page/home/siteForm/HomeCreateSitePage';
