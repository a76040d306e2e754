const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);
config.resolver.assetExts.push('wasm', 'woff2');

// An icon font of 1 MB for native tab bars, which the router brings along and the app never shows.
config.resolver.resolveRequest = (context, name, platform) => (name === 'expo-symbols' ? { type: 'empty' } : context.resolveRequest(context, name, platform));

// The settings of the build stand in the bundled code: other settings, other cached code.
config.cacheVersion = JSON.stringify(
  Object.entries(process.env)
    .filter(([name]) => name.startsWith('EXPO_PUBLIC_'))
    .sort(),
);

// A module runs when it is first used: the first screen doesn't wait for the others.
config.transformer.getTransformOptions = async () => ({ transform: { experimentalImportSupport: false, inlineRequires: true } });

module.exports = config;
