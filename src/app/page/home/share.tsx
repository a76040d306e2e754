export { ShareFamilyPage as default } from '@/page/sites/share/ShareFamilyPage';
