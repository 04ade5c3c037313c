const expo = require('eslint-config-expo/flat')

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
      'no-empty': ['error', { allowEmptyCatch: false }],
      'react-hooks/exhaustive-deps': 'error',
      'react-hooks/rules-of-hooks': 'error',
    },
  },
]
