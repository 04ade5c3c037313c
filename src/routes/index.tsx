export { EntryScreen as default } from '#/shell/home/EntryScreen'
