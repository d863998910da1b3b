/** What the user wrote down as an item's address, as something that a browser opens. */
export const webAddress = (text: string) =>
  encodeURI(/^https?:\/\//i.test(text) ? text : `http://${text}`)
    // What was encoded already stays as it is.
    .replace(/%25([\da-f]{2})/gi, '%$1')
