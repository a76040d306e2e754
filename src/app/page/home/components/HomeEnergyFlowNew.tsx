export { HomeEnergyFlow as default } from '@/page/home/house/HomeEnergyFlow';
