export { HomeEntry as default } from '@/page/home/HomeEntry';
