export { PrivacyPolicyRoute as default } from '#/auth/legal/legalRoutes'
