export { HomeEnergyFlowNew as default } from '@/page/home/house/HomeEnergyFlowNew';
