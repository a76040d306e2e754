export { FamilyDetailPage as default } from '@/page/sites/members/FamilyDetailPage';
