import { BarcodeDetector, prepareZXingModule } from 'barcode-detector/ponyfill'
// Not listed in package.json: `barcode-detector` installs exactly the version that it works with.
import wasm from 'zxing-wasm/reader/zxing_reader.wasm?url'

// By default, the library would load this file from a CDN.
prepareZXingModule({ overrides: { locateFile: () => wasm } })

export { BarcodeDetector }
