/**
 * Exports the lint rules as a flat list, in which a later entry wins over an earlier one for the
 * files both match. Expo's rules come first, then the ignored folders, the rules for all
 * TypeScript, and two narrower entries for src: one on importing images, one on what the phone's
 * engine lacks.
 */
const expo = require('eslint-config-expo/flat')

// What browsers have and the phone's engine lacks: calling it would close the app.
const missingOnPhones = {
  '': [
    ...['toSorted', 'toReversed', 'toSpliced', 'with', 'groupBy', 'fromAsync', 'withResolvers'],
    ...['isWellFormed', 'toWellFormed', 'getOrInsert', 'getOrInsertComputed'],
    ...['union', 'intersection', 'difference', 'symmetricDifference', 'isSubsetOf', 'isSupersetOf', 'isDisjointFrom'],
  ],
  Promise: ['try'],
  RegExp: ['escape'],
  Intl: ['PluralRules', 'RelativeTimeFormat', 'ListFormat', 'Segmenter', 'DisplayNames', 'Locale'],
}
/**
 * Shared by the bans built from the table above: Promise with try becomes { object: 'Promise',
 * property: 'try', message }, while the first group's names carry no object and are banned on any
 * value.
 */
const message = 'The phone’s engine does not have it.'

// Web and test files are exempt from the engine's limits, as they do not run on it. The iterator
// selector sees only direct chains: map.values().map(…) is reported, Object.keys(x).map(…) passes
// because keys has an argument, and an iterator kept in a variable first goes unnoticed.
module.exports = [
  ...expo,
  { ignores: ['node_modules', 'dist', 'assets', 'font', 'android', '.expo', '.cache', 'local-service/pictures'] },
  {
    files: ['**/*.ts', '**/*.tsx'],
    rules: {
      // The bundler takes pictures, sounds and figures through require alone.
      '@typescript-eslint/no-require-imports': 'off',
      '@typescript-eslint/no-explicit-any': 'error',
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', ignoreRestSiblings: true }],
      'import/order': [
        'error',
        {
          // Packages, the app's own floors, then what stands nearby.
          groups: [['builtin', 'external'], 'internal', ['parent', 'sibling', 'index']],
          pathGroups: [{ pattern: '{#,@assets}/**', group: 'internal' }],
          pathGroupsExcludedImportTypes: [],
          'newlines-between': 'ignore',
        },
      ],
      'no-empty': ['error', { allowEmptyCatch: false }],
      'react-hooks/exhaustive-deps': 'error',
      'react-hooks/rules-of-hooks': 'error',
    },
  },
  {
    files: ['src/**/*.tsx'],
    ignores: ['src/ui/picture/Picture.tsx'],
    rules: {
      'no-restricted-imports': [
        'error',
        { name: 'expo-image', message: 'Picture of #/ui/picture/Picture keeps what was shown before.' },
      ],
    },
  },
  {
    files: ['src/**/*.ts', 'src/**/*.tsx'],
    ignores: ['**/*.web.ts', '**/*.web.tsx', '**/*.test.ts', '**/*.test.tsx'],
    rules: {
      'no-restricted-properties': [
        'error',
        ...Object.entries(missingOnPhones).flatMap(([object, properties]) =>
          properties.map(property => ({ ...(object && { object }), property, message })),
        ),
      ],
      'no-restricted-syntax': [
        'error',
        {
          // Iterators have no methods of their own there: `map.values().map(…)`.
          selector:
            'CallExpression[callee.property.name=/^(map|filter|find|some|every|reduce|forEach|flatMap|take|drop|toArray)$/]' +
            ':matches([callee.object.callee.property.name="matchAll"], ' +
            '[callee.object.callee.property.name=/^(values|keys|entries)$/][callee.object.arguments.length=0])',
          message: 'The phone’s engine knows no iterator methods; make an array of it first.',
        },
      ],
    },
  },
]
