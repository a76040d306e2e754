export { HomeElePricePage as default } from '@/page/home/elePrice/HomeElePricePage';
