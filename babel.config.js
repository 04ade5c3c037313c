// A component that the compiler can't read would redraw with everything around it, so it fails the build.
const compiler = { panicThreshold: 'all_errors' }

module.exports = api => {
  // Tests run what ships, so their components are compiled too; the preset does it for the bundler alone.
  const isTest = api.caller(caller => caller?.bundler === 'jest')
  return {
    presets: [['babel-preset-expo', { 'react-compiler': compiler }]],
    overrides: isTest
      ? [
          {
            exclude: /node_modules|\.test\./,
            plugins: [['babel-plugin-react-compiler', { target: '19', ...compiler }]],
          },
        ]
      : [],
  }
}
