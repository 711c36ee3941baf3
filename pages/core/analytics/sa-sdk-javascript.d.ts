declare module 'sa-sdk-javascript' {
  const sdk: import('./analytics-sdk.ts').AnalyticsSdk;
  export default sdk;
}
