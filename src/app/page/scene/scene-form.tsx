export { SceneFormPage as default } from '@/page/scenes/SceneFormPage';
