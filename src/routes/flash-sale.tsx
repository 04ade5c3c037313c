export { ComingPage as default } from '#/shell/navigation/ComingPage'
