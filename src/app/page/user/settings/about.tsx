export { AboutPage as default } from '@/page/user/settings/AboutPage';
