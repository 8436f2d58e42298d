/* eslint-disable @typescript-eslint/no-require-imports */
// Loaded before everything else, in words that old versions understand too.
var enAz = /[\d.]+/.exec(require('../package.json').engines.node)[0]
var eski = process.versions.node.localeCompare(enAz, undefined, { numeric: true }) < 0
if (eski) {
  console.error('Node.js ' + enAz + ' ya da daha yenisi gerekli; buradaki sürüm ' + process.versions.node + '.')
  process.exit(1)
}
