package com.pemvo.app;

import android.os.Build;
import android.os.Bundle;
import android.view.WindowManager;
import android.webkit.WebSettings;
import androidx.core.view.WindowCompat;
import androidx.core.view.WindowInsetsControllerCompat;
import com.getcapacitor.BridgeActivity;

/** The whole app is a web page. Here the phone's web view is made ready for it. */
public class MainActivity extends BridgeActivity {

    /** The app itself makes room for the keyboard. Systems before Android 11 tell its height only where they do so. */
    static final boolean MAKES_ROOM = Build.VERSION.SDK_INT < 30;

    @Override
    protected void onCreate(Bundle savedInstanceState) {
        registerPlugin(HostPlugin.class);
        registerPlugin(WebViewPlugin.class);
        registerPlugin(FaceVerificationPlugin.class);
        super.onCreate(savedInstanceState);
        if (bridge == null) return; // a phone without any web view: the bridge says so

        WebSettings settings = bridge.getWebView().getSettings();
        settings.setUseWideViewPort(true); // else the page's own scale doesn't count
        settings.setTextZoom(100); // the app enlarges its texts itself
        // Pictures without https are still seen.
        settings.setMixedContentMode(WebSettings.MIXED_CONTENT_COMPATIBILITY_MODE);

        // Else the first touch brings hidden bars back for good on systems before Android 12, and is lost itself.
        WindowCompat.getInsetsController(getWindow(), getWindow().getDecorView()).setSystemBarsBehavior(
            WindowInsetsControllerCompat.BEHAVIOR_SHOW_TRANSIENT_BARS_BY_SWIPE
        );

        if (!MAKES_ROOM) getWindow().setSoftInputMode(WindowManager.LayoutParams.SOFT_INPUT_ADJUST_NOTHING);
    }
}
