/** The smaller build comes without types. */
declare module 'hls.js/light' {
  export { default } from 'hls.js';
}
