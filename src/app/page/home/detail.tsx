export { HomeDetailScreen as default } from '@/page/home/HomeDetailScreen';
