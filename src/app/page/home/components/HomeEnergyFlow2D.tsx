export { HomeEnergyFlow2D as default } from '@/page/home/energyDiagram/HomeEnergyFlow2D';
