export { SceneText, type SceneTextProps } from '#/games/kit/widgets/SceneText'
