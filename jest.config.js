const shared = {
  moduleNameMapper: { '^#/(.*)$': '<rootDir>/src/$1', '^@assets/(.*)$': '<rootDir>/assets/$1' },
  // Packaged files whose kinds the preset does not know.
  transform: { '\\.(ogg|atlas|skel)$': 'jest-expo/src/preset/assetFileTransformer.js' },
  setupFilesAfterEnv: ['<rootDir>/jest.setup.ts'],
}

module.exports = {
  projects: [
    {
      ...shared,
      preset: 'jest-expo/android',
      roots: ['<rootDir>/src', '<rootDir>/art'],
      testPathIgnorePatterns: ['/node_modules/', '/wire\\.test\\.ts$'],
    },
    {
      // The phone's preset has no real fetch; whatever talks to the local service runs here.
      ...shared,
      preset: 'jest-expo/node',
      roots: ['<rootDir>/src', '<rootDir>/local-service'],
      testMatch: ['<rootDir>/local-service/**/*.test.ts', '<rootDir>/src/**/wire.test.ts'],
    },
  ],
}
