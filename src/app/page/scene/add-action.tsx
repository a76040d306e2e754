export { AddSceneActionPage as default } from '@/page/scenes/AddSceneActionPage';
