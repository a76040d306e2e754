export { EnergyEntry as default } from '@/page/energy/tab/EnergyEntry';
