export { FamilyDetailPage as default } from '@/page/home/members/FamilyDetailPage';
