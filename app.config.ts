import type { ExpoConfig } from 'expo/config';

const camera = 'Quon uses the camera to scan codes and to take pictures that you choose to upload.';
const photos = 'Quon opens your photos so that you can upload a picture or scan a code in it.';
const microphone = 'Quon uses the microphone while you speak to the assistant.';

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
    // Whatever a library keeps of the account stays on this phone.
    allowBackup: false,
    adaptiveIcon: { foregroundImage: './assets/icon.png', monochromeImage: './assets/icon-themed.png', backgroundColor: '#000000' },
    // Push notifications need the operator's Firebase project.
    googleServicesFile: process.env.GOOGLE_SERVICES_JSON,
    // Without it the assistant's page finds no microphone, even where the user allows it.
    permissions: ['android.permission.MODIFY_AUDIO_SETTINGS'],
    // Libraries and the project template ask for these: the app neither draws over others nor reads the album itself.
    blockedPermissions: ['android.permission.SYSTEM_ALERT_WINDOW', 'android.permission.READ_MEDIA_VISUAL_USER_SELECTED'],
  },
  ios: {
    infoPlist: {
      NSBluetoothAlwaysUsageDescription: 'Quon uses Bluetooth to find new devices near you and to set them up.',
      NSLocalNetworkUsageDescription: 'Quon talks to a new device over its own Wi-Fi while you set it up.',
    },
  },
  web: {
    output: 'single',
    bundler: 'metro',
    favicon: './assets/icon.png',
  },
  plugins: [
    ['expo-router', { root: './src/app' }],
    ['expo-splash-screen', { image: './assets/splash-system.png', imageWidth: 288, backgroundColor: '#000000' }],
    ['expo-secure-store', { faceIDPermission: false }],
    'expo-localization',
    ['expo-notifications', { icon: './assets/icon-notification.png', color: '#0A64E0' }],
    ['expo-camera', { cameraPermission: camera, microphonePermission: microphone }],
    ['expo-image-picker', { cameraPermission: camera, photosPermission: photos, microphonePermission: microphone }],
    [
      'expo-media-library',
      { photosPermission: photos, savePhotosPermission: 'Quon saves the codes and pictures that you choose to keep.', granularPermissions: [] },
    ],
    [
      'expo-location',
      {
        locationWhenInUsePermission: 'Quon uses your location to fill in the address of a site and to find the Wi-Fi for a new device.',
        locationAlwaysPermission: false,
        locationAlwaysAndWhenInUsePermission: false,
        motionUsagePermission: false,
      },
    ],
    // Without it no package may use Bluetooth at all.
    ['react-native-ble-plx', { neverForLocation: true }],
    './plugins/deviceNetwork',
    './plugins/hiddenInRecents',
  ],
};

export default config;
