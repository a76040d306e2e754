/** The cipher library asks Node for a random source in a way that Hermes can't compile; the app brings its own source. */
const withoutNodeImport = ({ types }) => {
  const drop = (path, { filename = '' }) => {
    const isImport = path.isImportExpression?.() || path.get('callee').isImport?.();
    if (isImport && filename.includes('sm-crypto-v2')) path.replaceWith(types.identifier('undefined'));
  };
  return { visitor: { CallExpression: drop, ImportExpression: drop } };
};

module.exports = (api) => {
  api.cache(true);
  return { presets: ['babel-preset-expo'], plugins: [withoutNodeImport] };
};
