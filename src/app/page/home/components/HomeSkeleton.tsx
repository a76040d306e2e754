export { HomeGateSkeleton as default } from '@/page/siteGate/HomeSkeleton';
