import { withMainActivity, type ConfigPlugin } from 'expo/config-plugins';

const START = 'super.onCreate(null)';

/**
 * The phone's list of recent apps keeps no picture of this one: it may show the inside of a home.
 * Screenshots that users take themselves are theirs.
 */
const withHiddenInRecents: ConfigPlugin = (config) =>
  withMainActivity(config, (modConfig) => {
    const { modResults } = modConfig;
    if (!modResults.contents.includes(START)) throw new Error('The main activity has changed: hide its picture from the recent apps anew.');
    modResults.contents = modResults.contents.replace(
      START,
      `${START}
    if (android.os.Build.VERSION.SDK_INT >= 33) setRecentsScreenshotEnabled(false)`,
    );
    return modConfig;
  });

export default withHiddenInRecents;
