import vue from 'eslint-plugin-vue'
import ts from 'typescript-eslint'

// The rooms of the house. A later entry replaces the earlier ones for its files.
const ALANLAR = 'app|inbox|patient|treatment|payments|clinic|lab|crm|channels|followup|management|admin|mobile'
const SUNUCU = { regex: '(^|/)server/', message: 'The client never imports from server/.' }
const ALAN = { regex: `^(\\.\\./)+(${ALANLAR})/`, message: 'shared/ knows no area.' }
const GIRIS = { regex: '^(\\.\\./)+app/', message: 'app/ gathers the areas; none of them builds on it.' }
const EKRAN = {
  regex: '^(vue|pinia|vue-router|@vueuse/core)$|\\.vue$|/src/.*/use[A-Z]\\w*$',
  message: 'server/ takes types, vocabularies and pure rules from the client, nothing of its screens.',
  allowTypeImports: true,
}
const YAYIM = {
  selector: 'ObjectExpression > SpreadElement > ObjectExpression.argument',
  message: 'Name the fields one by one: a misspelt one passes the types in a spread literal.',
}
const ISTEKLE_GIRIS = { selector: `ImportExpression[source.value=/^(\\.\\.\\/)+app\\//]`, message: GIRIS.message }

export default ts.config(
  { ignores: ['dist', 'node_modules', 'android'] },
  ...ts.configs.recommended,
  ...vue.configs['flat/recommended'],
  {
    languageOptions: { parserOptions: { parser: ts.parser } },
    rules: {
      // Prettier lays the markup out.
      'vue/max-attributes-per-line': 'off',
      'vue/singleline-html-element-content-newline': 'off',
      'vue/multiline-html-element-content-newline': 'off',
      'vue/html-self-closing': 'off',
      'vue/html-indent': 'off',
      'vue/html-closing-bracket-newline': 'off',
      'vue/first-attribute-linebreak': 'off',
      // Screens are named after their Turkish role, often one word.
      'vue/multi-word-component-names': 'off',
      'vue/require-default-prop': 'off',
      'no-restricted-syntax': ['error', YAYIM, ISTEKLE_GIRIS],
      'vue/no-restricted-syntax': ['error', YAYIM, ISTEKLE_GIRIS],
      '@typescript-eslint/no-explicit-any': 'error',
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', ignoreRestSiblings: true }],
    },
  },
  ...[
    ['src/**', [SUNUCU, GIRIS]],
    ['src/shared/**', [SUNUCU, ALAN]],
    ['server/**', [EKRAN]],
  ].map(([oda, patterns]) => ({
    files: [`${oda}/*.{ts,vue}`],
    ignores: ['**/*.test.ts'],
    rules: { '@typescript-eslint/no-restricted-imports': ['error', { patterns }] },
  })),
)
