export { UserAgreementRoute as default } from '#/auth/legal/legalRoutes'
