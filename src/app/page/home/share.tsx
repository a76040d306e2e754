export { ShareFamilyPage as default } from '@/page/home/share/ShareFamilyPage';
