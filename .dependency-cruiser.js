// The house, from the top floor down: an import may only go down, and never sideways into another feature.
const upward = (name, from, to) => ({ name, severity: 'error', from: { path: from }, to: { path: to } })

module.exports = {
  forbidden: [
    {
      name: 'no-cycles',
      severity: 'error',
      from: {},
      to: { circular: true, viaOnly: { dependencyTypesNot: ['type-only'] } },
    },
    upward(
      'platform-is-the-ground',
      '^src/platform',
      '^src/(core|ui|shell|auth|features|games|updater|retired|routes)',
    ),
    upward('core-knows-no-screens', '^src/core', '^src/(ui|shell|auth|features|games|updater|retired|routes)'),
    upward('ui-knows-no-features', '^src/ui', '^src/(shell|auth|features|games|updater|retired|routes)'),
    upward('features-know-no-shell', '^src/(auth|features|games|updater|retired)', '^src/shell'),
    upward('features-know-no-sign-in', '^src/(features|games|updater|retired)', '^src/auth'),
    upward('features-need-no-updater', '^src/(auth|features|games)', '^src/updater'),
    upward('living-code-needs-nothing-closed', '^src/(auth|features|games|updater)', '^src/retired'),
    upward('nothing-imports-routes', '^src/(?!routes)', '^src/routes'),
    {
      name: 'features-stay-apart',
      severity: 'error',
      from: { path: '^src/(features|games)/([^/]+)/' },
      to: { path: '^src/(features|games)/', pathNot: ['^src/$1/$2/', '^src/games/kit/'] },
    },
    upward('app-stands-alone', '^src', '^(local-service|art|e2e|bench)'),
  ],
  options: {
    doNotFollow: { path: 'node_modules' },
    exclude: { path: '\\.test\\.tsx?$|/testing/' },
    tsPreCompilationDeps: true,
    tsConfig: { fileName: 'tsconfig.json' },
    enhancedResolveOptions: { extensions: ['.ts', '.tsx', '.web.ts', '.web.tsx', '.js', '.json'] },
  },
}
