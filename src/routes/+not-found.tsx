export { UnavailableRoute as default } from '#/shell/navigation/UnavailableRoute'
