export { LoginRoute as default } from '#/auth/signIn/LoginRoute'
