/** Picture with its size, as required by PhotoSwipe. */
export interface Slide {
  src: string
  width: number
  height: number
}

/** Loads a picture to get its size. */
export function slideOf(src: string): Promise<Slide> {
  return new Promise((resolve, reject) => {
    const picture = new Image()
    picture.onload = () => resolve({ src, width: picture.naturalWidth, height: picture.naturalHeight })
    picture.onerror = () => reject(new Error('A picture could not be loaded'))
    picture.src = src
  })
}
