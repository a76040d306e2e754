export { SystemUnitsPage as default } from '@/page/user/settings/SystemUnitsPage';
