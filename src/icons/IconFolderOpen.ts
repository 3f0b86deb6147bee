export { default } from './IconFolder'
