export { HomeCreateSitePage as default } from '@/page/sites/siteForm/HomeCreateSitePage';
