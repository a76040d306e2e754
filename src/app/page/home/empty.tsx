export { EmptyHomePage as default } from '@/page/siteGate/EmptyHomePage';
