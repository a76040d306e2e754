export { HomeElePricePage as default } from '@/page/sites/elePrice/HomeElePricePage';
