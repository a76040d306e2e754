import type { ExpoConfig } from 'expo/config';

const config: ExpoConfig = {
  name: 'Quon',
  slug: 'quon-home-energy',
  scheme: 'quon',
  version: '1.0.0',
  orientation: 'portrait',
  userInterfaceStyle: 'dark',
  backgroundColor: '#000000',
  platforms: ['android', 'web'],
  android: {
    package: 'com.quon.homeenergy',
    versionCode: 1,
  },
  web: {
    output: 'single',
    bundler: 'metro',
  },
  plugins: [
    ['expo-router', { root: './src/app' }],
    ['expo-splash-screen', { image: './assets/splash.png', imageWidth: 288, backgroundColor: '#000000' }],
    'expo-secure-store',
    'expo-localization',
  ],
  experiments: { typedRoutes: false },
};

export default config;
