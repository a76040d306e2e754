export { CurrentSettingsPage as default } from '@/page/charger/CurrentSettingsPage';
