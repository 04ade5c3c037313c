export { LifestyleAccountPage as default } from '#/shell/account/LifestyleAccountPage'
