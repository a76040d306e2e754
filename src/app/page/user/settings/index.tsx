export { SettingsPage as default } from '@/page/user/settings/SettingsPage';
