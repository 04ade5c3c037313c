export { FlashExchangePage as default } from '#/shell/profile/FlashExchangePage'
